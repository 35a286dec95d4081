using System.Globalization;
using RuneClash.Accounts;
using RuneClash.App;
using RuneClash.Media;

namespace K.HTTP;

// What the client can say of records by themselves.

public partial class Modes
{
    /// <summary>The server's word for "never", besides 0.</summary>
    private const long Never = 315500400;

    /// <summary>The run is over and its reward waits.</summary>
    public bool IsReward() => rewardTimestamp is not (0 or Never);
}

public static class MatchRewardRules
{
    extension(MatchRewardData reward)
    {
        public bool isPassBonus => reward.passBouns > 0;
    }
}

public partial class Messages
{
    public bool IsActive() => KServerTime.GetTime() < keepTimestamp;

    /// <summary>Cards that the game no longer has can't be taken.</summary>
    public bool IsUseAbleCard() => rewardType != REWARD_TYPE.CARD || DB.Instance.FindCardProperty(rewardId) is { USE_ABLE: true };
}

public partial class ServerNoticeInfo
{
    /// <summary>Tells whether the player has read it.</summary>
    public string GetHash() => string.Create(CultureInfo.InvariantCulture, $"{sn}_{startTimestamp}");

    public bool IsValid() => DB_OutGame.Instance.FindTPushData(id) != null;

    public string GetDesc() =>
        DB_OutGame.Instance.FindTPushData(id) is { } row
            ? string.Format(
                StringTable.culture,
                StringTable.Get(row.PUSH_TEXT),
                DateTimeOffset.FromUnixTimeSeconds(textGuideTimestamp).LocalDateTime,
                textValue
            )
            : "";
}
