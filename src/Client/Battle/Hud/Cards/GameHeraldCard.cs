namespace RuneClash.Battle;

/// <summary>Summons the Herald, or lets him use his skill.</summary>
public class GameHeraldCard : GameCard
{
    public bool SkillReserved { get; private set; }

    public void RefreshRoyaltyPoint() { }

    public void RefreshSkillPoint() { }
}
