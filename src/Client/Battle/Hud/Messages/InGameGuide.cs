namespace RuneClash.Battle;

public enum InGameGuideType
{
    Card = 0,
    Hr = 1,
    Max = 2,
}

/// <summary>
/// Points out cards to a beginner who hasn't pressed them for a while. There is a hint for the Herald and one for other cards. Once the
/// player has pressed such a card, its hint is no longer shown in this battle.
/// </summary>
public sealed class InGameGuide : Component
{
    private const float Never = 99999;

    /// <summary>Height of the middle of the board above the cards in a window with 16:9, for which the clips of the finger are made.</summary>
    private const float UsualHeight = 356;

    /// <summary>Height above the card from which on the finger is over the board in such a window.</summary>
    private const float BoardBegins = 190;

    /// <summary>Animated finger that points to the card.</summary>
    public ClipPlayer? Tween_Finger;

    /// <summary>The part of <see cref="Tween_Finger"/> that its clips move.</summary>
    public Transform? hand;

    /// <summary>A sentence that explains what to do.</summary>
    public UILabel? note;

    private readonly List<GuideData> guideList = [];
    private UIFxComponent? fxComponentFinger;
    private bool isDoing;
    private bool isInit;
    private bool isTowerHurt;
    private enumTeam playerTeam;

    /// <summary>The current hint; Max = none.</summary>
    private InGameGuideType curGuideType = InGameGuideType.Max;

    private sealed class GuideData
    {
        public bool isFinish;
        public KTimer timer { get; } = new();
    }

    private static GameConfigData Config => DB.Instance.ConfigData;

    private GameCardManager? Hand => SceneGame.Instance?.GetGameCardMgr(playerTeam);

    public void Initialize(enumTeam team)
    {
        playerTeam = team;
        // no hints while the player only watches two AI players
        isDoing = WatchedBattle.Current == null && Config.INGAMEEVENT_DONOTPLAY_LIMITRANK >= MainSystem.userData.TopRank;
        isInit = false;
        if (isDoing)
        {
            guideList.Clear();
            for (InGameGuideType type = 0; type < InGameGuideType.Max; type++)
                guideList.Add(new());
        }
        fxComponentFinger = Tween_Finger.OrNone()?.Obj.Below<UIFxComponent>(true);
        OffFinger();
        StopGuideTimerAll();
    }

    /// <summary>Turns the hints off until <see cref="Initialize"/>.</summary>
    public void Dispose()
    {
        isDoing = false;
        StopGuideTimerAll();
        OffFinger();
    }

    public void StartGuideTimerAll()
    {
        isInit = true;
        for (int i = 0; i < guideList.Count; i++)
            StartTimer(guideList[i].timer, (InGameGuideType)i);
        OffFinger();
    }

    public void StopGuideTimerAll()
    {
        foreach (GuideData guide in guideList)
            guide.timer.Stop();
    }

    public void OffFinger()
    {
        curGuideType = InGameGuideType.Max;
        if (!Tween_Finger.IsAlive())
            return;
        Tween_Finger.Stop();
        Tween_Finger.Obj.SetActive(false);
        // Take the finger off the card. Otherwise it would be destroyed together with the cards when the next battle begins.
        Tween_Finger.Transform.SetParent(Transform, keepPlace: false);
        fxComponentFinger.OrNone()?.ForceDispose();
    }

    /// <summary>Called when the player presses a card, even if he doesn't play it then.</summary>
    public void UseCard(enumCardType type)
    {
        InGameGuideType guide = GetGuideTypeByCardType(type);
        RefreshGuideTimer(guide);
        if (Find(guide) is { } data)
            data.isFinish = true;
        if (guide == curGuideType)
            OffFinger();
    }

    public void StopGuideTimerByType(enumCardType type) => Find(GetGuideTypeByCardType(type))?.timer.Stop();

    public void RefreshGuideTimer(enumCardType type) => RefreshGuideTimer(GetGuideTypeByCardType(type));

    public void RefreshGuideTimer(InGameGuideType type)
    {
        if (!isInit || !isDoing || Find(type) is not { } data)
            return;
        StartTimer(data.timer, type);
        if (type == curGuideType)
            OffFinger();
    }

    public void StartTimer(KTimer timer, InGameGuideType type)
    {
        if (type is InGameGuideType.Card or InGameGuideType.Hr)
            timer.Start(GetGuideEventTime(type), type == InGameGuideType.Card ? OnFinishCardTimer : OnFinishHrTimer);
    }

    public void OnFinishCardTimer() => OnProcess(InGameGuideType.Card);

    public void OnFinishHrTimer() => OnProcess(InGameGuideType.Hr);

    public void OnProcess(InGameGuideType type)
    {
        if (!isInit || !isDoing || Find(type) is not { } data)
            return;
        if (data.isFinish)
        {
            if (type == curGuideType)
                curGuideType = InGameGuideType.Max;
        }
        else if (type == InGameGuideType.Card)
        {
            if (curGuideType == InGameGuideType.Card)
                return;
            if (curGuideType == InGameGuideType.Hr)
                RefreshGuideTimer(InGameGuideType.Hr);
            Point(type);
        }
        else if (curGuideType != InGameGuideType.Card && Hand is { IsCanUseHrCard: true })
        {
            Point(type);
        }
        else
        {
            RefreshGuideTimer(InGameGuideType.Hr);
        }
    }

    public void SetFinger(InGameGuideType type)
    {
        Transform? target = type == InGameGuideType.Card ? Hand?.GetFirstHandDeckTransform() : Hand?.GetHrCardTransform();
        if (target == null || !Tween_Finger.IsAlive())
            return;
        Transform finger = Tween_Finger.Transform;
        finger.SetParent(target, keepPlace: false);
        finger.LocalPosition = Vec3.Zero;
        isTowerHurt = IsTowerHurt();
        note.Write(
            StringTable.Get(
                type == InGameGuideType.Hr ? "TXT_GUIDE_CALL_HERALD"
                : isTowerHurt ? "TXT_GUIDE_SAVE_TOWER"
                : "TXT_GUIDE_PLAY_CARD"
            )
        );
        finger.Obj.SetActive(true);
        Tween_Finger.Play(type == InGameGuideType.Hr ? "herald" : "card");
        fxComponentFinger.OrNone()?.OnPlay();
    }

    public static float GetGuideEventTime(InGameGuideType type) =>
        type switch
        {
            InGameGuideType.Card => Config.INGAMEEVENT_DONOTPLAY_CARD_TIME,
            InGameGuideType.Hr => Config.INGAMEEVENT_DONOTPLAY_HRCARD_TIME,
            _ => Never,
        };

    public static InGameGuideType GetGuideTypeByCardType(enumCardType type) =>
        type == enumCardType.HERALD ? InGameGuideType.Hr : InGameGuideType.Card;

    protected override void HookFrame()
    {
        foreach (GuideData guide in guideList)
            guide.timer.Update();
        if (curGuideType == InGameGuideType.Max || !Tween_Finger.IsAlive())
            return;
        // the finger is hidden while a card is selected
        bool isBusy = Hand is { SelectGameCard: not null };
        // the text depends on whether one of the player's towers is damaged
        if (!isBusy && curGuideType == InGameGuideType.Card && isTowerHurt != IsTowerHurt())
            SetFinger(curGuideType);
        if (isBusy)
            Tween_Finger.Obj.SetActive(false);
        else if (!Tween_Finger.Obj.OwnActive)
            SetFinger(curGuideType);
    }

    /// <summary>
    /// Lets the finger reach the board in a tall window, where the board is farther above the cards. The clip sets the position in each
    /// frame.
    /// </summary>
    protected override void HookLate()
    {
        if (
            hand is not { Obj.Active: true, Parent: { } finger }
            || SceneGame.Instance is not { mainCamera: { } board, mainUICamera: { } screen }
        )
            return;
        Vec3 middle = screen.FromViewport(board.ToViewport(new(0, GameConfig.Instance.GroundY, 0)));
        float missing = MathF.Max(0, finger.ToLocal(middle).Y - UsualHeight);
        Vec3 place = hand.LocalPosition;
        hand.LocalPosition = place with { Y = place.Y + (missing * float.Clamp(place.Y / BoardBegins, 0, 1)) };
    }

    private bool IsTowerHurt()
    {
        foreach (Unit unit in MainSystem.GameMain.UnitManager_.UnitList)
            if (unit.Team == playerTeam && unit.UnitProp.UNIT_TYPE == enumUnitType.TOWER && unit.Status.Hp < unit.Status.MaxHp)
                return true;
        return false;
    }

    private void Point(InGameGuideType type)
    {
        curGuideType = type;
        SetFinger(type);
    }

    private GuideData? Find(InGameGuideType type) => (int)type < guideList.Count ? guideList[(int)type] : null;
}
