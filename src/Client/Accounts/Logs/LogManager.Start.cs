using static Orvick.VelmoraSDK.LogManager.enumLogColumnKey;

namespace Orvick;

public partial class VelmoraSDK
{
    // Logs from the first start to the lobby. Each log has two numbers, such as 1 and 3. `Is` sets the value of a column. Columns without
    // it, such as `FQ7`, get their value from `Readers`.
    public partial class LogManager
    {
        public void SendLog_Join() => Send(1, 1, ChannelType);

        public void SendLog_Login()
        {
            SendWithBase(
                1,
                2,
                UserTypeDayCount,
                RewardResetCount,
                MyGem,
                MyPaidGem,
                MyFreeGem,
                MyGold,
                MyLumenPoint,
                MyTeam,
                ClientVersion,
                ClientTarget,
                PreviousLogin,
                FQ7,
                SeasonLumenPassUpgrade
            );
            MarketingSDK.MeasureEvent("login");
        }

        public void SendLog_PatchStart() => Send(1, 3, ChannelType, ClientVersion);

        /// <param name="patchTime">Seconds since the download began.</param>
        /// <param name="patchResult">1 if everything was downloaded.</param>
        public void SendLog_PatchEnd(int patchTime, int patchCount, long patchSize, int patchResult) =>
            Send(
                1,
                4,
                ChannelType,
                Is(PatchTime, patchTime),
                Is(PatchCount, patchCount),
                ClientVersion,
                Is(PatchSize, patchSize),
                Is(PatchResult, patchResult),
                BundleVersion,
                InGameTableHash,
                FQ7
            );

        /// <summary>
        /// Logs how far a player has come: 0 first start, 1 download begun, 2 some files downloaded, 3 download complete, 4 download
        /// failed, 5 title screen, 6 lobby.
        /// </summary>
        public void SendLog_Funnel(int step, int fileNum) =>
            Send(1, 10, ChannelType, Is(enumLogColumnKey.Type, step), Is(FileNum, fileNum));
    }
}
