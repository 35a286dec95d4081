using System.Globalization;
using K.HTTP;
using K.Utils;

namespace RuneClash.Accounts;

// Remembers which things the player has seen, so that new ones can be marked. Opening a list can make everything in it count as seen. So
// that it can still mark new things, it uses a copy from before.
public sealed partial class UserData
{
    private static readonly SeenFlags SeenTraining = new(
        GameConfigForGantry.CARD_TRAINING_PREFS_KEY,
        GameConfigForGantry.CARD_TRAINING_LIST_PREFS_KEY
    );
    private static readonly SeenFlags SeenCraft = new(
        GameConfigForGantry.CARD_CRAFT_PREFS_KEY,
        GameConfigForGantry.CARD_CRAFT_LIST_PREFS_KEY
    );
    private static readonly SeenFlags SeenCard = new(GameConfigForGantry.CARD_PREFS_KEY, GameConfigForGantry.CARD_LIST_PREFS_KEY);
    private static readonly SeenFlags SeenEmblem = new(GameConfigForGantry.EMBLEM_PREFS_KEY, GameConfigForGantry.EMBLEM_LIST_PREFS_KEY);
    private static readonly SeenFlags SeenEmoticon = new(
        GameConfigForGantry.EMOTICON_PREFS_KEY,
        GameConfigForGantry.EMOTICON_LIST_PREFS_KEY
    );
    private static readonly SeenFlags SeenFriend = new(GameConfigForGantry.FRIEND_PREFS_KEY, GameConfigForGantry.FRIEND_LIST_PREFS_KEY);

    public Dictionary<int, bool> cacheCardSeen = [];
    public Dictionary<int, bool> cacheEmblemSeen = [];
    public Dictionary<int, bool> cacheEmoticonSeenDic = [];
    public Dictionary<long, bool> cacheFirendSeen = [];

    public Action? m_RefreshUI;

    private static string NoticeKey => string.Format(CultureInfo.InvariantCulture, "{0}/servernotice/last_hash", PlayerId);

    /// <summary>Hash of the notice that was shown last.</summary>
    public string LastServerNoticeHash
    {
        get => Prefs.GetString(NoticeKey, "");
        set => Prefs.SetString(NoticeKey, value);
    }

    public static bool GetCardTrainingSeen(int id) => SeenTraining.Has(id);

    public static void SetCardTrainingSeen(int id, bool seen) => SeenTraining.Set(id, seen);

    public static bool GetCardCraftSeen(int id) => SeenCraft.Has(id);

    public static void SetCardCraftSeen(int id, bool seen) => SeenCraft.Set(id, seen);

    public static bool GetOwnCardSeen(int id) => SeenCard.Has(id);

    /// <summary>
    /// Can't make a card count as new again. If <paramref name="seen"/> is false, the card is only removed from the list in
    /// <see cref="SeenFlags"/>, and the result of <see cref="GetOwnCardSeen"/> doesn't change.
    /// </summary>
    public void SetOwnCardSeen(int cardID, bool seen, bool force = false)
    {
        if (!seen)
            SeenCard.List(cardID, false);
        else if (force || IsHaveCard(cardID))
            SeenCard.Set(cardID, true);
    }

    public static bool GetOwnEmblemSeen(int id) => SeenEmblem.Has(id);

    public static void SetOwnEmblemSeen(int id, bool seen) => SeenEmblem.Set(id, seen);

    public static bool GetOwnEmoticonSeen(int id) => SeenEmoticon.Has(id);

    public static void SetOwnEmoticonSeen(int id, bool seen) => SeenEmoticon.Set(id, seen);

    public static bool GetFreindSeen(long uid) => SeenFriend.Has(uid);

    public static void SetFreindSeen(long uid, bool seen) => SeenFriend.Set(uid, seen);

    public bool isNewCardTraining =>
        trainingCards.Exists(card =>
            DB.Instance.FindCardProperty(card.cardBaseId) is { } row
            && row.TRAINING_RANK_CONDITION <= TopRank
            && !GetCardTrainingSeen(card.cardBaseId)
        );

    public bool isNewCardOwn => GetNewCardOwn((int)enumCardColor.ALL);

    public bool isNewOwnEmoticon =>
        emoticons.Exists(static own => own.state != (int)EmoticonDataState.NotOwn && !GetOwnEmoticonSeen(own.emoticonId));

    public bool isNewFriend => friendTable.Keys.Any(static uid => !GetFreindSeen(uid));

    /// <summary>
    /// Whether the player owns a card of these colours that he has not seen yet. Heralds don't count, and cards without a colour pass every
    /// filter.
    /// </summary>
    public bool GetNewCardOwn(int filterColor) =>
        Array.Exists(
            cards ?? [],
            card =>
                card.state == (int)CardDataState.Own
                && DB.Instance.FindCardProperty(card.cardBaseId) is { } row
                && row.CARD_TYPE != enumCardType.HERALD
                && (row.CARD_COLOR == enumCardColor.COLORLESS || ((int)row.CARD_COLOR & filterColor) != 0)
                && !GetOwnCardSeen(card.cardBaseId)
        );

    public void SetCacheAllOwnCardSeen()
    {
        cacheCardSeen.Clear();
        foreach (Card card in cards ?? [])
        {
            if (card.state == (int)CardDataState.Own)
                cacheCardSeen[card.cardBaseId] = GetOwnCardSeen(card.cardBaseId);
        }
    }

    public void SetCacheOwnCardSeen(List<int>? ids) => ids?.ForEach(SetCacheOwnCardSeen);

    public void SetCacheOwnCardSeen(int cardBaseID)
    {
        if (GetCard(cardBaseID) != null)
            cacheCardSeen[cardBaseID] = GetOwnCardSeen(cardBaseID);
    }

    public void SetCacheOwnCardSeen(int cardBaseId, bool seen) => cacheCardSeen[cardBaseId] = seen;

    public bool GetCacheOwnCardSeen(int cardBaseId) => cacheCardSeen.GetValueOrDefault(cardBaseId);

    public void SetCacheOwnAllEmoticonSeen()
    {
        cacheEmoticonSeenDic.Clear();
        foreach (Emoticon own in emoticons.Where(static own => own.state != (int)EmoticonDataState.NotOwn))
            cacheEmoticonSeenDic[own.emoticonId] = GetOwnEmoticonSeen(own.emoticonId);
    }

    public void SetCacheEmoticonSeen(int emoticonId, bool seen) => cacheEmoticonSeenDic[emoticonId] = seen;

    public bool GetCacheOwnEmoticonSeen(int emoticonId) => cacheEmoticonSeenDic.GetValueOrDefault(emoticonId);

    /// <summary>
    /// Stores which friends are new, because showing the list marks all of them as seen. Friends who are stored as new already stay new.
    /// </summary>
    public void OnCacheFriendSeen()
    {
        foreach (long uid in friendTable.Keys.Where(uid => uid != userId))
            cacheFirendSeen[uid] = GetFreindSeen(uid) && cacheFirendSeen.GetValueOrDefault(uid, true);
    }

    public void SetCacheFriendSeen(long uid, bool seen) => cacheFirendSeen[uid] = seen;

    public bool GetCacheFriendSeen(long uid) => cacheFirendSeen.GetValueOrDefault(uid);

    public void AddRefreshUI(Action act)
    {
        if (m_RefreshUI == null || !m_RefreshUI.GetInvocationList().Contains(act))
            m_RefreshUI += act;
    }

    public void RemoveRefreshUI(Action act) => m_RefreshUI -= act;

    public void RefreshUI() => m_RefreshUI?.Invoke();

    public void RefreshMainUIBadge() => News.TellBadges();
}
