namespace K.HTTP;

public sealed class MatchRewardData
{
    public int id;
    public int point;
    public int boxGroupId;
    public int passBouns;
    public int range;

    public MatchRewardData Clone() => (MatchRewardData)MemberwiseClone();
}
