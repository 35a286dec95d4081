namespace RuneClash.Lobby;

/// <summary>
/// The rewards of the last battle fly to their places in the lobby. The `Await` methods tell each reward (a `LastRewardSlot`) its place,
/// and the animation that is played there.
/// </summary>
public sealed partial class MainUI
{
    public void AwaitRankPoints(LastRewardSlot gain, int count, float befPercent, float curPercent, bool isLevelUP)
    {
        gain.SetData(count, rankPoint_Pivot, rankPointAni);
        gain.SetRankPointData(rankGague, befPercent, curPercent, isLevelUP);
    }

    public void AwaitPassPoints(LastRewardSlot gain, int count) => gain.SetData(count, lumenPassPivot, lumenPassPointAni);

    public void AwaitWins(LastRewardSlot gain, int count)
    {
        gain.SetData(count, boosterPivot, boosterAni);
        gain.SetWinRewardData(boosterSlot);
    }

    public void AwaitMastery(LastRewardSlot gain, int count)
    {
        gain.SetData(count, hrMasteryPivot, null);
        gain.SetHrMasteryData();
    }

    public Transform? PlaceOfMastery() => hrMasteryPivot.OrNone();

    public Transform? PlaceOfTitle() => rankTitle_Pivot.OrNone();
}
