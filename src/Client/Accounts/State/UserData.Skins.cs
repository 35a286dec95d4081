/*
 * Keeps the table of Herald skins and answers which skin a Herald wears and which owned skins are
 * still unseen. Basic_Set_Skin builds the table from the cards and the skin rows of DB, so the
 * cards must be there first. Only then can Parse_Skins mark further skins as owned and
 * Basic_Set_HeraldSkin give a default to cards that have none, because both look skins up in this
 * table. Seen flags go through SeenSkin, while cacheSkinSeen holds a copy for lists that are open.
 */
using K.HTTP;

namespace RuneClash.Accounts;

// Skins of the Heralds. State 1: owned, 0: not owned. A skin is never taken away.
public sealed partial class UserData
{
    private static readonly SeenFlags SeenSkin = new(
        GameConfigForGantry.HERALD_SKIN_PREFS_KEY,
        GameConfigForGantry.HERALD_SKIN_LIST_PREFS_KEY
    );

    /// <summary>
    /// The order of insertion matters: for a Herald whose card names no skin, GetSkinId takes the
    /// first entry that fits, which is the default skin if Basic_Set_Skin has added one.
    /// </summary>
    public OrderedDictionary<int, Skin> skins = [];
    public Dictionary<int, bool> cacheSkinSeen = [];

    public bool isNewOwnSkin => skins.Values.Any(static skin => skin.state == (int)CardDataState.Own && !GetOwnHeraldSkinSeen(skin.skinId));

    public bool isNewOwnHr => allHrCards.Exists(static card => card.state == (int)CardDataState.Own && !GetOwnCardSeen(card.cardBaseId));

    /// <summary>Creates all skins. The player owns the default skin of each Herald, and it never counts as new.</summary>
    public void Basic_Set_Skin()
    {
        skins.Clear();
        foreach (Card card in cards ?? [])
        {
            if (DB.Instance.FindCardProperty(card.cardBaseId) is not { USE_ABLE: true, CARD_TYPE: enumCardType.HERALD })
                continue;
            Skin skin = new()
            {
                skinId = card.cardBaseId,
                canEquipCardBaseId = card.cardBaseId,
                state = (int)CardDataState.Own,
            };
            // TryAdd fails if the same Herald occurs twice in the cards, and the first entry
            // stays.
            if (skins.TryAdd(card.cardBaseId, skin) && !GetOwnHeraldSkinSeen(card.cardBaseId))
                SetOwnHeraldSkinSeen(card.cardBaseId, true);
        }
        // These skins start with state 0. A row whose id is already in the table is skipped, so an
        // owned default skin stays owned.
        foreach (HRSkinProperty row in DB.Instance.hrSkinTable.Values)
            skins.TryAdd(row.SKIN_ID, new Skin { skinId = row.SKIN_ID, canEquipCardBaseId = row.CARD_BASE_ID });
    }

    public void Parse_Skins(Skin[]? list) => Array.ForEach(list ?? [], Parse_Skin);

    public void Parse_Skin(Skin? skin)
    {
        // An id that is not in the table is ignored; no entry is created for it.
        if (skin != null)
            GetSkin(skin.skinId)?.state = (int)CardDataState.Own;
    }

    public void Basic_Set_HeraldSkin()
    {
        foreach (Card card in cards ?? [])
        {
            // Only 0 is replaced, so a skin that the player has chosen is kept.
            if (card.skinId == 0 && IsHerald(card.cardBaseId))
                card.skinId = GetSkinId(card.cardBaseId);
        }
    }

    /// <summary>Sets the skin that a Herald wears, also in <see cref="decks"/>.</summary>
    public void Parse_HeraldSkin(Card? card)
    {
        if (card == null)
            return;
        SetCardSkin(card.cardBaseId, card.skinId);
        Deck_Set_HeraldSkin();
    }

    public Skin? GetSkin(int skinId) => skins.GetValueOrDefault(skinId);

    /// <summary>The skin that a Herald wears.</summary>
    public int GetSkinId(int baseId) =>
        GetCard(baseId) is { skinId: > 0 } card
            ? card.skinId
            : skins.Values.FirstOrDefault(skin => skin.canEquipCardBaseId == baseId)?.skinId ?? 0;

    /// <summary>The player owns the Herald who can wear this skin.</summary>
    public bool IsHaveSkinHR(int skinId) => GetSkin(skinId) is { } skin && IsHaveCard(skin.canEquipCardBaseId);

    public static bool IsHRCard(int baseId) => IsHerald(baseId);

    /// <summary>
    /// One shared colour bit is enough, and only owned Heralds count.
    /// </summary>
    public bool GetHasHeraldColor(enumCardColor color) =>
        Array.Exists(
            cards ?? [],
            card =>
                card.state == (int)CardDataState.Own
                && DB.Instance.FindCardProperty(card.cardBaseId) is { CARD_TYPE: enumCardType.HERALD } row
                && (row.CARD_COLOR & color) != 0
        );

    /// <summary>
    /// Here the colour must be exactly equal, and Heralds that the player doesn't own count too.
    /// The first match in the order of the cards wins.
    /// </summary>
    public CardProperty? GetDefaultHeraldByColor(enumCardColor color) =>
        (cards ?? [])
            .Select(static card => DB.Instance.FindCardProperty(card.cardBaseId))
            .FirstOrDefault(row => row is { CARD_TYPE: enumCardType.HERALD } && row.CARD_COLOR == color);

    public int GetHeraldLevel() => HeraldLevel;

    public static bool GetOwnHeraldSkinSeen(int skinId) => SeenSkin.Has(skinId);

    public static void SetOwnHeraldSkinSeen(int skinId, bool seen) => SeenSkin.Set(skinId, seen);

    public void SetCacheAllOwnHeraldSkinSeen()
    {
        cacheSkinSeen.Clear();
        foreach (Skin skin in skins.Values.Where(static skin => skin.state == (int)CardDataState.Own))
            cacheSkinSeen[skin.skinId] = GetOwnHeraldSkinSeen(skin.skinId);
    }

    /// <summary>
    /// A skin that is missing from the copy, such as one gained after it was taken, counts as
    /// unseen.
    /// </summary>
    public bool GetCacheHeraldSkinSeen(int skinId) => cacheSkinSeen.GetValueOrDefault(skinId);

    /// <summary>
    /// Also true if the Herald has no skin rows or the player owns none of those skins.
    /// </summary>
    public bool GetHeraldSkinAllSeen_HrId(int hrId) =>
        !(DB.Instance.GetHRSkinPropertyList(hrId) ?? []).Exists(row =>
            GetSkin(row.SKIN_ID) is { state: (int)CardDataState.Own } && !GetOwnHeraldSkinSeen(row.SKIN_ID)
        );
}
