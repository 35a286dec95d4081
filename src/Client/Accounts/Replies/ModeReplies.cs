/*
 * Copies replies about modes and ranked play into the player's data. The two mode rewards first
 * let `RewardResponse.process` store the goods and then share `TakeModeReward`, which stores the
 * modes and logs the reward. The ranked replies pass `pvp` to the player's data, and two of them
 * also store the season schedule.
 */
using K.NetworkPackets;
using KModeRewardType = Orvick.VelmoraSDK.LogManager.KModeRewardType;

namespace K.HTTP;

public partial class ModeJoinResponse
{
    public List<Item>? modifyItems { get; private set; }

    public override void process(string serverResponse)
    {
        // Without a user record, or with a `uid` of 0, the base step is skipped, but the modes,
        // items and decks below are still stored.
        if (user is { uid: > 0 })
            base.process(serverResponse);
        Array.ForEach(modes ?? [], Player.SetMode);
        modifyItems = Player.Parse_ResponseItemWithReturn(items, true);
        Player.MergeModeDecks(modeDecks);
        // Replaces the whole pool. Null cards are dropped, so three entries with one null give two
        // slots, and a null `modeDeckPool` makes the pool null.
        Player.modeDeckPool = modeDeckPool
            ?.Where(static card => card != null)
            .Select(static card => new SimpleDeckSlot(card.cardBaseId, card.level))
            .ToArray();
    }
}

public partial class RewardResponse
{
    /// <summary>
    /// Call this after `base.process`, because the log gets this reply, whose `modify...` lists are
    /// filled there. The type is set before sending, and `ArenaCurModeData` is read after the modes
    /// are stored.
    /// </summary>
    private protected void TakeModeReward(KModeRewardType type, Modes[]? modes)
    {
        MainSystem.LogManager.ModeReward.SetModeRewardType(type);
        Array.ForEach(modes ?? [], Player.SetMode);
        MainSystem.LogManager.SendLogModeReward(this, Player.ArenaCurModeData);
    }
}

public partial class ModeWinRewardResponse
{
    public override void process(string serverResponse)
    {
        base.process(serverResponse);
        TakeModeReward(KModeRewardType.AdditionalReward, modes);
    }
}

public partial class ModeRewardResponse
{
    public override void process(string serverResponse)
    {
        base.process(serverResponse);
        TakeModeReward(KModeRewardType.CompleteReward, modes);
    }
}

public partial class RankerListResponse
{
    public override void process(string serverResponse)
    {
        Player.Parse_ResponsePvpInfo(pvp);
        Player.SetRankSeasonSchedule(seasonSchedule, _now);
        // The flag is only ever raised here: if it is already true, a reply with false leaves it
        // true.
        Player.NewSeason |= newSeason;
    }
}

public partial class RankerRewardResponse
{
    public override void process(string serverResponse)
    {
        base.process(serverResponse);
        Player.Parse_ResponsePvpInfo(pvp);
        Player.SetRankSeasonSchedule(seasonSchedule, _now);
        Player.NewSeason |= newSeason;
    }
}

public partial class RankPointRewardGetResponse
{
    public override void process(string serverResponse)
    {
        base.process(serverResponse);
        Player.Parse_ResponsePvpInfo(pvp);
    }
}

public partial class MatchRewardGetResponse
{
    public override void process(string serverResponse)
    {
        base.process(serverResponse);
        Player.Parse_ResponsePvpInfo(pvp);
    }
}

public partial class MatchRewardResetResponse
{
    public override void process(string serverResponse)
    {
        base.process(serverResponse);
        Player.Parse_ResponseItem(items, true);
        Player.Parse_ResponseChargedItem(chargedItems, _now, false);
        Player.Parse_ResponseMatchReward(matchRewardList);
        Player.Parse_ResponsePvpInfo(pvp);
        CountLogins();
    }
}

public partial class TitleRewardGetResponse
{
    public override void process(string serverResponse)
    {
        base.process(serverResponse);
        Player.Parse_ResponsePvpInfo(pvp);
    }
}
