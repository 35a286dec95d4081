using System.Globalization;
using RuneClash.Accounts;
using RuneClash.App;
using RuneClash.Media;

namespace K.HTTP;

// Values that the client derives from records of the server.

public partial class Modes
{
    /// <summary>A timestamp that means "never", as 0 does. The home server uses only 0 for "never".</summary>
    private const long Never = 315500400;

    /// <summary>The final reward of the player's run in an arena event was taken, or sent by mail.</summary>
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

    /// <summary>False for a card that players can't own. The mail then stays hidden.</summary>
    public bool IsUseAbleCard() => rewardType != REWARD_TYPE.CARD || DB.Instance.FindCardProperty(rewardId) is { USE_ABLE: true };
}

public partial class ServerNoticeInfo
{
    /// <summary>Identifies the notice, so that the client doesn't show it again.</summary>
    public string GetHash() => string.Create(CultureInfo.InvariantCulture, $"{sn}_{startTimestamp}");

    public bool IsValid() => DB_OutGame.Instance.FindTPushData(id) != null;

    public string GetDesc()
    {
        if (DB_OutGame.Instance.FindTPushData(id) is not { } row)
            return "";
        DateTime time = DateTimeOffset.FromUnixTimeSeconds(textGuideTimestamp).LocalDateTime;
        return string.Format(StringTable.culture, StringTable.Get(row.PUSH_TEXT), time, textValue);
    }
}
