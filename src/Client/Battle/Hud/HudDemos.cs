namespace RuneClash.Battle;

/// <summary>Shows the battle's interface in various states.</summary>
public static class HudDemos
{
    private const int Seed = 3;

    // Places in a window of 1280 × 720 pixels, from the top left. Field is in the player's half of the board, on the left. Closed is in the
    // opponent's half, on the right.
    private static readonly Vec2 Field = new(450, 300);
    private static readonly Vec2 Closed = new(800, 300);

    // ids of units
    private static readonly int[] Crowd = [210101, 220101, 210201, 230101, 210301, 230201];

    private static InGameUI Screen => SceneGame.Instance!.inGameUI!;

    private static GameCardManager Hand => SceneGame.Instance!.bottomCardMgr!;

    private static GameUser Player => MainSystem.GameMain.UserManager_.BottomUser!;

    /// <summary>There is too little mana for most cards.</summary>
    [Demo]
    public static void Poor()
    {
        Begin();
        Player.ConsumeCost(Player.CostGauge - 2.6f);
    }

    /// <summary>A copied card lies beside the hand.</summary>
    [Demo]
    public static void Copied()
    {
        Begin();
        MainSystem.GameMain.GetGameCardDataMgr(Player.UserId)!.CopyNextCardtoExtraCard();
        Run(12);
    }

    /// <summary>Timers show where units of both sides will appear.</summary>
    [Demo]
    public static void Digging()
    {
        Begin();
        foreach ((bool isOwn, float z) in (ReadOnlySpan<(bool, float)>)[(true, -4), (false, 5)])
        {
            UnitSummonTimerManager.Instance!.ShowTimer(isOwn, summonDelay: 3, x: 2, z, scale: 1);
            SummonNotificationManager.Instance!.ShowSummonTimer(3, isOwn, new Vec3(2, 0, z));
        }
        Run(20);
    }

    /// <summary>The double mana begins.</summary>
    [Demo]
    public static void DoubledMana()
    {
        Begin();
        SceneGame.Instance!.OnTimeEvent(enumGameTimeEvent.ManaDoubleTime);
        Run(14);
    }

    /// <summary>Towers outside the visible part of the board are hit. Bubbles at the edge of the screen show them.</summary>
    [Demo]
    public static void FarTowers()
    {
        Begin();
        Engine.Find<GameCameraZoom>()!.ZOOM_VALUE = 1;
        Run(2);
        foreach (Unit unit in MainSystem.GameMain.UnitManager_.UnitList)
        {
            unit.Status.SetHp((int)(unit.Status.MaxHp * 0.6f));
            Screen.OnAlertTargetCircle(unit);
        }
        Run(24);
    }

    /// <summary>A card is turning into its stronger form.</summary>
    [Demo]
    public static void Changing()
    {
        Begin(herald: "Brask");
        List<GameHandCard> cards = Hand.handGrid!.Obj.All<GameHandCard>();
        (cards.Find(static card => card.CardProp is { KICKER_CARD_ID: > 0 }) ?? cards[0]).UpdatePreviewTransform(0.6f);
        Run(2);
    }

    /// <summary>The cost of a card is shown where the card was dropped.</summary>
    [Demo]
    public static void Spent()
    {
        Begin();
        Press(3);
        Move(Field);
        Feed.Release();
        Run(9);
    }

    /// <summary>The effect of gained mana at the gauge. Only this demo shows it at present.</summary>
    [Demo]
    public static void Gained()
    {
        Begin();
        Hand.costEffectTime = 2;
        Hand.OnCostGainEffect();
        Run(8);
    }

    /// <summary>A tower was destroyed. The point of royalty for it arrives at the Herald's card, so he can be summoned once more.</summary>
    [Demo]
    public static void Crowned()
    {
        Begin();
        MainSystem
            .GameMain.UnitManager_.UnitList.First(static unit =>
                unit.Team != Player.Team && unit.UnitProp.UNIT_TYPE == enumUnitType.TOWER && !unit.UnitProp.IsMainGuardian()
            )
            .Status.SetHp(0);
        Run(44);
    }

    /// <summary>The area of a skill must be visible among many units.</summary>
    [Demo]
    public static void SkillInACrowd()
    {
        Begin(herald: "Yarrow");
        GameMain match = MainSystem.GameMain;
        // `AiBattle` has given the players the numbers of their teams as user ids
        for (int i = 0; i < 6; i++)
            match.UnitManager_.EnqueueForUnitCreate(
                new UnitCreateParam
                {
                    team = i % 2 == 0 ? enumTeam.Blue : enumTeam.Red,
                    pos = new K.Vector3(i % 3 * 1.6f - 1.6f, 0, i / 3 * 2 - 5),
                    unitProp = DB.Instance.FindUnitProperty(Crowd[i])!,
                    ownerUserId = (long)(i % 2 == 0 ? enumTeam.Blue : enumTeam.Red),
                    level = 1,
                }
            );
        Summon();
        Feed.Move(Finger.PlaceOf(Hand.heraldSkillCardUI!.Obj));
        Feed.Press();
        Run(2);
        Move(Field + new Vec2(90, 0));
        Feed.Release();
        Run(14);
    }

    /// <summary>A card was held for a while, so its tooltip is shown.</summary>
    [Demo]
    public static void Told()
    {
        Begin();
        Press(0);
        Run(50);
    }

    /// <summary>A card is dragged over the opponent's half. Its preview stays where the card can be dropped.</summary>
    [Demo]
    public static void CarriedTooFar()
    {
        Begin();
        Press(0);
        Move(Closed);
    }

    /// <summary>The preview of a unit shows how far its skill reaches.</summary>
    [Demo]
    public static void Reach()
    {
        Begin();
        GameHandCard[] cards = [.. Hand.handGrid!.Obj.All<GameHandCard>()];
        int shooter = Array.FindIndex(
            cards,
            static card => card.UnitProp is { } unit && DB.Instance.FindSkillProperty(unit.SKILL_ID1) is { RANGE: > 3 }
        );
        Press(Math.Max(shooter, 0));
        Move(Field);
    }

    /// <summary>The player aims the Herald's skill.</summary>
    [Demo]
    public static void Skill()
    {
        Herald();
        Feed.Move(Finger.PlaceOf(Hand.heraldSkillCardUI!.Obj));
        Feed.Press();
        Run(2);
        Move(Field + new Vec2(120, 60));
    }

    /// <summary>The tooltip of the Herald's skill.</summary>
    [Demo]
    public static void SkillTold()
    {
        Herald();
        Feed.Move(Finger.PlaceOf(Hand.heraldSkillCardUI!.Obj));
        Feed.Press();
        Run(50);
    }

    /// <summary>A card that the opponent has played is announced at the side of the screen.</summary>
    [Demo]
    public static void Played()
    {
        Begin();
        CardProperty spell = DB.Instance.CardTable.Values.First(static card => card.CARD_TYPE == enumCardType.SPELL);
        SummonAlertManager.Instance!.ApplySignal(spell, 0, enumTeam.Red);
        Run(8);
    }

    /// <summary>The Herald is on the board. His skill can be used, and his own card is grey.</summary>
    [Demo]
    public static void Herald()
    {
        Begin();
        Summon();
    }

    /// <summary>Both players send an emoticon, and the player's own emoticons are open.</summary>
    [Demo]
    public static void Words()
    {
        Begin();
        MainSystem.userData.emoticons =
        [
            .. DB
                .Instance.emoticonTable.Values.Take(5)
                .Select(static row => new K.HTTP.Emoticon
                {
                    emoticonId = row.ID,
                    index = row.SORT,
                    state = (int)EmoticonDataState.Equiped,
                }),
        ];
        Screen.Emoticon!.Initialize();
        Screen.Emoticon.SetOn();
        Screen.EmoticonIcons!.RecvMsg(true, 1);
        Screen.EmoticonIcons.RecvMsg(false, 10);
        Run(15);
    }

    /// <summary>The emoticons that a spectator can send.</summary>
    [Demo]
    public static void WordsOfWatchers()
    {
        Begin();
        MainSystem.userData.emoticons =
        [
            .. DB
                .Instance.emoticonTable.Values.Take(8)
                .Select(static row => new K.HTTP.Emoticon
                {
                    emoticonId = row.ID,
                    index = row.SORT,
                    state = (int)EmoticonDataState.Equiped,
                }),
        ];
        Screen.Emoticon!.Obj.SetActive(false);
        Screen.Emoticon_Observer!.SetBtnActive(true);
        Screen.Emoticon_Observer.Initialize();
        Screen.Emoticon_Observer.OnClick_RedTeamBtn();
        for (int i = 0; i < 3; i++)
            Screen.EmoticonIcons!.RecvObserverMsg(false, 1 + i);
        Run(15);
    }

    [Demo]
    public static void Message()
    {
        Begin();
        Screen.ShowInGameMessage(InGameMessage.enumMessageType.AndroidBackButton);
        Screen.ShowInGameWarnning(5, null);
    }

    [Demo]
    public static void Overtime()
    {
        Begin();
        Screen.ShowInGameAlert(InGameAlert.enumAlertType.ExtraTime);
    }

    [Demo]
    public static void Countdown()
    {
        Begin();
        Screen.ShowInGameCountDown(7);
    }

    [Demo]
    public static void Won() => End(enumTeam.Red);

    [Demo]
    public static void Lost() => End(enumTeam.Blue);

    /// <summary>Both main towers fall at once.</summary>
    [Demo]
    public static void Drawn() => End(enumTeam.Neutral);

    /// <summary>A victory in the mode `LIFE`, in which the remaining hit points of the towers decide when the time is up.</summary>
    [Demo]
    public static void WonForLife() => End(enumTeam.Red, enumGameMode.LIFE);

    /// <summary>The gains of a ranked battle. A click has opened the explanation of the rank points.</summary>
    [Demo]
    public static void Gains()
    {
        End(enumTeam.Red, enumGameMode.LIFE);
        InGameEndUserInfo panel = MainSystem.GUIMgr.GetUI<GUIWindow_InGameEndUI>()!.GetUI<InGameEndUI>()!.meDefaultUserInfo!;
        panel.Obj_Training.Show(false);
        foreach (SceneObject? gain in (System.ReadOnlySpan<SceneObject?>)[panel.Obj_RankPoint, panel.Obj_WinPoint, panel.hrMasteryObj])
            gain.Show(true);
        panel.SetGains(21, 4);
        panel.winPointLabel.Write("+1");
        panel.hrMasteryLbl.Write("+3");
        Run(200);
        Feed.Move(Finger.PlaceOf(panel.Obj_RankPoint!));
        Feed.Press();
        Run(2);
        Feed.Release();
        Run(20);
    }

    /// <summary>The Herald's mastery reduces the loss of rank points.</summary>
    [Demo]
    public static void Softened()
    {
        End(enumTeam.Blue);
        InGameEndUI_TowerDestory view = MainSystem.GUIMgr.GetUI<GUIWindow_InGameEndUI_TowerDestory>()!.GetUI<InGameEndUI_TowerDestory>()!;
        view.SetPagePhase(InGameEndUI_TowerDestory.PagePhase.Reward);
        foreach (SceneObject? part in (System.ReadOnlySpan<SceneObject?>)[view.rankPointRoot, view.hrMasteryRoot])
            part.Show(true);
        view.rankPointLbl.Write("-4");
        view.rankPointGauge!.SetImmediately(10, 100, 110, 200);
        view.hrMasteryGauge!.SetImmediately(12, 150, 12, 150);
        view.ShowMasteryBenefit(20);
        view.OnClickMasteryBenefit();
        Run(20);
    }

    /// <summary>The mode `LIFE`. All towers but one were hit, and one has fallen.</summary>
    [Demo]
    public static void ForLife()
    {
        Begin(enumGameMode.LIFE);
        int hits = 0;
        foreach (Unit tower in MainSystem.GameMain.UnitManager_.UnitList)
            tower.Status.AddDamage(tower.Status.MaxHp * hits++ / 5);
        Run(30);
    }

    private static void Summon()
    {
        Feed.Move(Finger.PlaceOf(Hand.heraldCardUI!.Obj));
        Feed.Press();
        Run(2);
        Move(Field);
        Feed.Release();
        Run(140);
    }

    /// <param name="herald">Name of the player's Herald. null = <see cref="Seed"/> chooses him.</param>
    private static void Begin(enumGameMode mode = enumGameMode.SCORE, string? herald = null)
    {
        MainSystem.Begin = () =>
        {
            AiBattle.Choose(enumDifficulty.BEGINNER, Seed);
            if (herald != null)
            {
                MainSystem.Load_LogicMain();
                AiBattle.ChooseHerald(herald);
            }
            AiBattle.Start();
            MainSystem.SetGameMode(mode);
        };
        BattleDemos.StepUntil(static () => SceneGame.Instance is { IsPlayingGame: true });
        Run(75);
    }

    private static void End(enumTeam loser, enumGameMode mode = enumGameMode.SCORE)
    {
        Begin(mode);
        foreach (Unit unit in MainSystem.GameMain.UnitManager_.UnitList.ToArray())
            if ((unit.Team == loser || loser == enumTeam.Neutral) && unit.UnitProp.IsMainGuardian())
                unit.Status.SetHp(0);
        for (int i = 0; i < 600 && MainSystem.GUIMgr.Obj.All<BaseInGameEndUI>().Count == 0; i++)
            Run(1);
        Run(20);
    }

    private static void Press(int card)
    {
        Feed.Move(Finger.PlaceOf(Hand.handGrid!.Obj.All<GameHandCard>()[card].Obj));
        Feed.Press();
        Run(3);
    }

    private static void Move(Vec2 to)
    {
        Feed.Move(new Vec2(to.X * Display.Width / 1280, Display.Height - to.Y * Display.Height / 720));
        Run(6);
    }

    private static void Run(int frames)
    {
        SceneRenderer? renderer = Engine.Renderer as SceneRenderer;
        renderer?.IsIdle = true;
        for (int i = 0; i < frames; i++)
            Engine.Step(1 / 30.0);
        renderer?.IsIdle = false;
    }
}
