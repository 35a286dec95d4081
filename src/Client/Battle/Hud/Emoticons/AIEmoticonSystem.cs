namespace RuneClash.Battle;

/// <summary>
/// Sends emoticons for an AI opponent that this client runs in an online battle. Does nothing at present, because the home server runs all
/// AI opponents of online battles itself.
/// </summary>
public sealed class AIEmoticonSystem
{
    /// <summary>
    /// In frames, despite its name. The AI player sends emoticons only within this many frames after the start of the battle or after its
    /// last emoticon.
    /// </summary>
    public const int M_USE_EMOTICON_INTERVAL_MS = 10000;

    /// <summary>Greatest number of emoticons from which the AI player chooses.</summary>
    private const int EmoticonCount = 5;

    private readonly List<EmoticonProperty> emoticons = [];
    private readonly KTimer delayTimer = new();
    private bool usesEmoticons;
    private GameUser? player;
    private GameUser? aiPlayer;
    private int useFrameCount;

    public bool UseEmoticon => usesEmoticons;

    private static GameConfigData Config => DB.Instance.ConfigData;

    private static int CurrentFrame => MainSystem.GameMain.Simulator_?.CurrentFrameCount ?? 0;

    public void Initialize(GameUser? topUser, GameUser? bottomUser)
    {
        useFrameCount = 0;
        usesEmoticons = false;
        delayTimer.Stop();
        if (topUser == null || bottomUser == null || MainSystem.GameMain.PlayMode_ != enumPlayMode.MultiWithAI)
            return;
        (player, aiPlayer) = topUser.UserId == MainSystem.userId ? (topUser, bottomUser) : (bottomUser, topUser);
        if (
            player.UserId != MainSystem.userId
            || player.Player_?.point < Config.AI_USE_EMOTICON_RANK
            || K.Utils.Random.RandomRange(0, 100) >= Config.AI_USE_EMOTICON
        )
            return;
        usesEmoticons = true;
        InitEmoticonProperty();
    }

    public void UseAiEmoticon_GameStart()
    {
        if (
            IsCanUse()
            && Chance(Config.AI_USE_EMOTICON_START)
            && Pick(EmoticonAIUseType.Start) is { } emoticon
            && Chance(Config.AI_USE_EMOTICON_START)
        )
            TrySendEmoticon(emoticon);
    }

    /// <summary>Called when a tower was destroyed and the battle goes on.</summary>
    public void OnScoreUnitDie(Unit dieUnit)
    {
        if (
            !dieUnit.UnitProp.IsMainGuardian()
            && IsCanUse()
            && Chance(Config.AI_USE_EMOTICON_EVENT)
            && Pick(OccasionOf(dieUnit)) is { } emoticon
        )
            TrySendEmoticon(emoticon);
    }

    /// <summary>Called when the fall of a tower decides the battle.</summary>
    public void UseAiEmoticon_GameEnd(Unit dieUnit)
    {
        if (IsCanUse() && Pick(OccasionOf(dieUnit)) is { } emoticon && Chance(Config.AI_USE_EMOTICON_END))
            TrySendEmoticon(emoticon);
    }

    public void Update() => delayTimer.Update();

    private static bool Chance(int percent) => K.Utils.Random.RandomRange(0, 100) <= percent;

    private EmoticonAIUseType OccasionOf(Unit dieUnit) =>
        dieUnit.Team == aiPlayer?.Team ? EmoticonAIUseType.Defeat : EmoticonAIUseType.Victory;

    private bool IsCanUse() =>
        usesEmoticons
        && SceneGame.Instance?.inGameUI.OrNone()?.Emoticon != null
        && useFrameCount + M_USE_EMOTICON_INTERVAL_MS >= CurrentFrame;

    /// <summary>
    /// Chooses random emoticons that players can buy in packages or get with a season's pass. Those with text are left out.
    /// </summary>
    private void InitEmoticonProperty()
    {
        emoticons.Clear();
        HashSet<int> inPackages = FindEmoticonsInPackages();
        int season = MainSystem.userData.lumenPassGroupId;
        List<EmoticonProperty> candidates = [.. DB.Instance.emoticonTable.Values.Where(IsCandidate)];
        while (emoticons.Count < EmoticonCount && candidates.Count > 0)
        {
            int index = K.Utils.Random.RandomRange(0, candidates.Count);
            emoticons.Add(candidates[index]);
            candidates.RemoveAt(index);
        }

        bool IsCandidate(EmoticonProperty row)
        {
            bool isInPass = row.LUMENPASS_GROUP_ID != 0 && row.LUMENPASS_GROUP_ID <= season;
            return row.IS_TEXT != 1 && (inPackages.Contains(row.ID) || isInPass);
        }
    }

    private static HashSet<int> FindEmoticonsInPackages()
    {
        long now = KServerTime.GetTime();
        return
        [
            .. ShopManager
                .Instance.GetShopDataList(K.Shop.CATEGORY_TYPE.PACKAGE)
                .OfType<K.Shop.ShopData>()
                .Where(product => product.Product.startTimestamp <= now)
                .SelectMany(static product => product.Product.pack ?? [])
                .Where(static good => good.rewardType == REWARD_TYPE.EMOTICON)
                .Select(static good => good.rewardValue),
        ];
    }

    private EmoticonProperty? Pick(EmoticonAIUseType type)
    {
        List<EmoticonProperty> fitting = emoticons.FindAll(row => row.USE_TYPE == type);
        return fitting.Count == 0 ? null : fitting[K.Utils.Random.RandomRange(0, fitting.Count)];
    }

    /// <summary>Sends the emoticon after a random delay.</summary>
    private void TrySendEmoticon(EmoticonProperty emoticon)
    {
        int delay = K.Utils.Random.RandomRange(Config.AI_USE_EMOTICON_TIME_MIN, Config.AI_USE_EMOTICON_TIME_MAX + 1);
        if (delay <= 0)
            Send();
        else
            delayTimer.Start(delay, Send);

        void Send()
        {
            if (UserData.Option_Emoticon_Mute || aiPlayer == null)
                return;
            GameUserInput.Instance?.SendEmoticon(emoticon.ID, aiPlayer.UserId);
            useFrameCount = CurrentFrame;
        }
    }
}
