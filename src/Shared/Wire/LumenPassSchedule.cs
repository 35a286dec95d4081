namespace K.HTTP;

public sealed class LumenPassSchedule
{
    public int id;
    public int rewardGroupId;
    public long startTimestamp;
    public long endTimestamp;
    public int buyPointLimit;
    public int bonusMatchReward;
    public int teamBonus;
    public int teamBonusItemId;
    public int teamBonusItemCount;
    public int upgradeShopId;
    public int pointShopId;
}
