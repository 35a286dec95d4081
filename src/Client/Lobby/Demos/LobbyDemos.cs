using System.Collections;
using K.ChatPackets;
using K.HTTP;
using K.Utils;
using RuneClash.Battle;

namespace RuneClash.Lobby;

/// <summary>Demos of the lobby and its windows. They need neither the title screen nor a server.</summary>
internal static class LobbyDemos
{
    [Demo]
    public static void Lobby() => Enter();

    /// <summary>A ring opens where the player touches.</summary>
    [Demo]
    public static void Touched() => Enter(static lobby => lobby.RunRoutine(Touch()));

    /// <summary>A player without a victory. The shop, the Lumen Pass, teams and the arena are locked for him.</summary>
    [Demo]
    public static void Locked() =>
        Enter(static lobby =>
        {
            PvpInfo info = MainSystem.userData.PvpInfo!;
            info.totalWinCount = info.topRank = info.topPoint = 0;
            lobby.Show();
        });

    /// <summary>The player returns from a battle, and its rewards fly to their places.</summary>
    [Demo]
    public static void LastReward() =>
        Enter(static lobby =>
        {
            UserData player = MainSystem.userData;
            player.lastReward_RankRewardPoint = 30;
            player.lastReward_MatchRewardPoint = 1;
            player.lastReward_LumenPoint = 12;
            player.lastReward_HrMastetyPoint = 3;
            lobby.Show();
        });

    /// <summary>
    /// The player can take his first reward for rank points. He has opened the window with these rewards before, but has not taken any.
    /// Only then the gift beside his points glows.
    /// </summary>
    [Demo]
    public static void FirstGift() =>
        Enter(static lobby =>
        {
            UserData player = MainSystem.userData;
            player.PvpInfo!.seasonPoint = 12;
            player.PvpInfo.seasonTopPoint = 12;
            player.PvpInfo.lastRankPointReward = 0;
            player.SetContentPref(ContentPrefsKey.CONTENT_FIRST_OPEN_RANKPOINT, true);
            lobby.Show();
        });

    /// <summary>The search for an opponent.</summary>
    [Demo]
    public static void Searching() =>
        Enter(static lobby =>
        {
            lobby.battleProduce?.Begin(K.NetworkPackets.GAME_TYPE.pvp, DB_OutGame.Instance.FindCardPortrait(1102));
            lobby.OnSetBattleButton(K.NetworkPackets.GAME_TYPE.pvp, true);
            lobby.SetProduceStart();
            lobby.SetBattleEntryWaitTime(35);
        });

    /// <summary>The buttons of features that have just been unlocked are highlighted.</summary>
    [Demo]
    public static void NewWays() =>
        Enter(static lobby =>
        {
            foreach (ClipPlayer? call in (ReadOnlySpan<ClipPlayer?>)[lobby.Ani_TeamFirstEntrance, lobby.Ani_LumenPassFirstEntrance])
            {
                call.Show(true);
                call.PlayAnimation();
            }
        });

    [Demo]
    public static void Practice() => Enter(static _ => MainSystem.GUIMgr.ShowUI<GUIWindow_PopupSelectTraning>());

    /// <summary>A new player is asked for his name. Before that, his name is # with his user id.</summary>
    [Demo]
    public static void NewName() => Enter(static lobby => lobby.EndWelcome(), "#7");

    [Demo]
    public static void OtherName() =>
        Enter(static _ =>
            MainSystem.GUIMgr.ShowUI<GUIWindow_PopupNickInput>(static window => window.GetUI<PopupNickInput>()!.Show(null, null))
        );

    [Demo]
    public static void Menu() => Enter(static lobby => lobby.OnClick_SubPopup());

    [Demo]
    public static void GameSettings() => Enter(static _ => MainSystem.GUIMgr.ShowUI<GUIWindow_PopupSetting>());

    [Demo]
    public static void AccountSettings() =>
        Enter(static _ =>
            MainSystem.GUIMgr.ShowUI<GUIWindow_PopupSetting>(static window => window.GetUI<PopupSetting>()!.toggleTab[1].Set(true, true))
        );

    /// <summary>No account has the code that the player has typed.</summary>
    [Demo]
    public static void HouseCode() =>
        Enter(static _ =>
            MainSystem.GUIMgr.ShowUI<GUIWindow_PopupHouseCode>(static window =>
            {
                window.GetUI<PopupHouseCode>()!.Show(static _ => { }, static () => { });
                window.GetUI<PopupHouseCode>()!.wrong.Show(true);
            })
        );

    /// <summary>The code that the player has typed belongs to another account.</summary>
    [Demo]
    public static void OtherAccount() =>
        Enter(static _ =>
            MainSystem.GUIMgr.ShowUI<GUIWindow_SelectAccount>(static window =>
                window.GetUI<PopupSelectAccount>()!.Show(new ChannelAccountInfoResponse { nick = "Tinderbelle" }, null, null)
            )
        );

    [Demo]
    public static void LanguageSettings() =>
        Enter(static _ =>
            MainSystem.GUIMgr.ShowUI<GUIWindow_PopupSetting>(static window => window.GetUI<PopupSetting>()!.toggleTab[2].Set(true, true))
        );

    [Demo]
    public static void HelpSettings() =>
        Enter(static _ =>
            MainSystem.GUIMgr.ShowUI<GUIWindow_PopupSetting>(static window => window.GetUI<PopupSetting>()!.toggleTab[3].Set(true, true))
        );

    [Demo]
    public static void Events() => Enter(static lobby => lobby.OnClick_Event());

    [Demo]
    public static void Decks() => Enter(static lobby => lobby.OnClick_ChangeDeck());

    /// <summary>The player has no challenge.</summary>
    [Demo]
    public static void NoChallenge() =>
        Enter(static _ =>
        {
            MainSystem.userData.trainingCards.Clear();
            MainSystem.GUIMgr.ShowUI<GUIWindow_Challenge>();
        });

    [Demo]
    public static void Challenges() =>
        Enter(static _ =>
        {
            DemoPlayer.SetChallenges();
            MainSystem.GUIMgr.ShowUI<GUIWindow_Challenge>();
        });

    /// <summary>The goal and the reward of a challenge.</summary>
    [Demo]
    public static void Challenge() =>
        Enter(static _ =>
        {
            DemoPlayer.SetChallenges();
            MainSystem.GUIMgr.ShowUI<GUIWindow_Challenge>(static window => window.GetUI<GUIChallenge>()!.OnDirectTraingInfo(1201, 1));
        });

    /// <summary>The usual attendance calendar of 28 days.</summary>
    [Demo]
    public static void Attendance() => Enter(static _ => Notice_PopupAttendance.Open(DemoPlayer.Calendar(101, 28), null));

    /// <summary>The usual attendance calendar on the first day of a new player. He gets its first reward tomorrow.</summary>
    [Demo]
    public static void AttendanceBegins() =>
        Enter(static _ =>
        {
            Attendance month = DemoPlayer.Calendar(101, 28);
            month.rewardDay = 0;
            Notice_PopupAttendance.Open(month, null);
        });

    [Demo]
    public static void AttendanceNew() => Enter(static _ => Notice_PopupAttendance.Open(DemoPlayer.Calendar(201, 7), null));

    /// <summary>Three friends fight at the moment. The third battle is a friendly match.</summary>
    [Demo]
    public static void Watching() =>
        Enter(static _ =>
        {
            for (int i = 0; i < 3; i++)
                TcpUserInfoManager.Instance.UpdateTcpInfo(
                    DemoPlayer.FirstFriend + i,
                    isOnline: true,
                    logoutTimestamp: 0,
                    new UserIngameStatus
                    {
                        cmd = "setIngame",
                        uid = DemoPlayer.FirstFriend + i,
                        modeId = (int)K.NetworkPackets.GAME_TYPE.pvp,
                        friendly = i == 2 ? 1 : 0,
                        timestamp = KServerTime.GetTime() - 75 * i - 20,
                    }
                );
            SceneLobby.ShowLumenTV();
        });

    /// <summary>A friend begins a battle.</summary>
    [Demo]
    public static void Announced() => Enter(static lobby => lobby.shortCut!.Begin(new() { name = "Madame Brasier" }));

    [Demo]
    public static void Mastery() => Enter(static lobby => lobby.hrMastery!.OnDetailClick());

    /// <summary>The player reaches a higher mastery of a Herald.</summary>
    [Demo]
    public static void MasteryRise() =>
        Enter(static _ =>
            MainSystem.GUIMgr.ShowUI<GUIWindow_PopupMasteryGetTitle>(static window =>
                window
                    .GetUI<PopupMasteryGetTitle>()!
                    .Refresh(
                        notice: null,
                        cardId: 1101,
                        skinId: 0,
                        HrMasteryManager.GetCurGradeData(0)!,
                        HrMasteryManager.GetCurGradeData(int.MaxValue)!
                    )
            )
        );

    [Demo]
    public static void NewTitle() =>
        Enter(static _ =>
            MainSystem.GUIMgr.ShowUI<GUIWindow_PopupNewTitle>(static window =>
                window.GetUI<PopupNewTitle>()!.Refresh(DB.Instance.FindTierTitleDataForDeco(int.MaxValue, 0)!, null)
            )
        );

    /// <summary>The details of the third card in the deck.</summary>
    [Demo]
    public static void CardInfo() => Enter(static lobby => lobby.deck!.OnClick_Card(2));

    /// <summary>A card in its preview battle. The environment variable CARD chooses it.</summary>
    [Demo]
    public static void CardPreview() =>
        Enter(static _ =>
        {
            string wanted = Environment.GetEnvironmentVariable("CARD") ?? "1101";
            if (int.TryParse(wanted, out int card) && DB.Instance.FindCardProperty(card) != null)
                MainSystem.GUIMgr.ShowUI<GUIWindow_CharPreviewSimulatorPopup>(window =>
                    window.GetUI<CharPreviewSimulatorPopup>()!.Init(card)
                );
            else
                Gantry.Log.Error($"There is no card {wanted}");
        });

    /// <summary>The loading screen of a battle, with both players.</summary>
    [Demo]
    public static void Versus() => Present(static (screen, users) => screen.ShowVersusLoading(users.TopUser, users.BottomUser));

    /// <summary>
    /// The loading screen of a battle between two players with titles. The frame of a title surrounds the name plate. The colour of the
    /// plate shows whether it belongs to the player or his opponent.
    /// </summary>
    [Demo]
    public static void VersusTitled() =>
        Present(
            static (screen, users) =>
            {
                foreach ((GameUser user, int title) in (ReadOnlySpan<(GameUser, int)>)[(users.BottomUser!, 3), (users.TopUser!, 5)])
                {
                    user.Player_.point = DB.Instance.tierTitleTable.Values.First(row => row.ID == title).UNLOCK_RANK_POINT;
                    user.Player_.rankReal = DB.Instance.FindTierRankProperty_Point(user.Player_.point)!.ID;
                }
                screen.ShowVersusLoading(users.TopUser, users.BottomUser);
            }
        );

    /// <summary>The player has loaded the battle, but his opponent has not.</summary>
    [Demo]
    public static void VersusWaiting() =>
        Present(
            static (screen, users) =>
            {
                screen.ShowVersusLoading(users.TopUser, users.BottomUser);
                screen.ShowMessage(StringTable.Get("TXT_WAIT_OTHER_USER"));
            }
        );

    /// <summary>The loading screen of a practice battle.</summary>
    [Demo]
    public static void VersusMachine() =>
        Present(static (screen, users) => screen.ShowAiTrainingLoading(users.TopUser, users.BottomUser, enumDifficulty.NORMAL));

    private static void Present(Action<LoadingBg, GameUserManager> show)
    {
        MainSystem.Begin = () =>
        {
            DemoPlayer.SignIn("Tinderbel");
            MainSystem.Load_LogicMain();
            TrainingAI.SetUp(DB.Instance.GetTrainingInfo(1, 1401, enumDifficulty.NORMAL)!, enumPlayMode.Training, AiBattle.OwnPlayer(), 1);
            LoadingBg screen = MainSystem.loadingScene!;
            screen.SetLoadingBg();
            show(screen, MainSystem.GameMain.UserManager_);
            screen.SetLoadingValue(0.6f);
        };
        MainSystem.LoadMain();
    }

    private static IEnumerator Touch()
    {
        while (Engine.Find<TouchPointer>() is { } marker)
        {
            marker.Play(Vec3.Zero);
            yield return Wait.Seconds(0.55f);
        }
    }

    /// <summary>
    /// The `then` of the last call of <see cref="Enter"/>. Tests call it again, to check that the window looks the same the second time.
    /// </summary>
    internal static Action<MainUI>? Opened { get; set; }

    internal static void Enter(Action<MainUI>? then = null, string nick = "Tinderbel")
    {
        Opened = then;
        MainSystem.Begin = () =>
        {
            DemoPlayer.SignIn(nick);
            Engine.Scenes.Load(SceneEnum.Lobby.Scene);
            if (then != null)
                MainSystem.Instance!.RunRoutine(WhenOpen(then));
        };
        MainSystem.LoadMain();
    }

    private static IEnumerator WhenOpen(Action<MainUI> then)
    {
        while (!MainSystem.GUIMgr.IsShow<GUIWindow_MainUI>())
            yield return null;
        then(MainSystem.GUIMgr.GetUI<GUIWindow_MainUI>()!.GetWindowBase()!);
    }
}
