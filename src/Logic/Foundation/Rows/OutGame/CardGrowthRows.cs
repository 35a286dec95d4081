/*
 * Holds rows keyed by card rarity; upgrade costs also have a LEVEL, so rows for different levels
 * of one rarity share a key.
 */
namespace K.Logic;

public class CardRarityInfoProperty : IProperty<enumCardRarity>
{
    public enumCardRarity RARITY;
    public int OVERLAP_GOLD;
    public int MAX_COUNT;
    public int COIN_ID;
    public int COIN_COUNT;

    public enumCardRarity GetKey() => RARITY;
}

public class CardUpgradeCost : IProperty<enumCardRarity>
{
    public enumCardRarity RARITY;
    public int LEVEL;
    public int REQ_COUNT;
    public int REQ_GOLD;

    public enumCardRarity GetKey() => RARITY;
}
