using K.NetworkPackets;

namespace RuneClash.App;

// Starts tutorial battles, and shows what characters say in tutorials.
public sealed partial class MainSystem
{
    internal const string TutorialScriptPath = "ui/tutorial/TutorialScriptText";

    /// <summary>User id of the player in a tutorial battle.</summary>
    private const long Pupil = 1001;

    /// <summary>User id of the opponent in a tutorial battle.</summary>
    private const long Teacher = 1002;

    private TutorialScriptTextUI? scriptText;

    /// <param name="isEditor">True starts without the player's name and deck. No caller uses this at present.</param>
    /// <param name="changeScene">False if the tutorial battle follows another one in the same scene.</param>
    public static void PlayInGameTutorial(TutorialConfigData? _configData, bool isEditor = false, bool changeScene = false)
    {
        SceneGame.Instance?.OnClear(true);
        GameMain.SetTutorialData(_configData);
        int rank =
            _configData is { RANK: >= 1 } ? _configData.RANK
            : userData.IsLogined ? userData.rankID
            : 0;
        GameUserManager users = GameMain.UserManager_;
        PlayerList.Player pupil = Unnamed(Pupil, enumTeam.Blue);
        PlayerList.Player teacher = Unnamed(Teacher, enumTeam.Red);
        if (!isEditor && userData.IsLogined && userData.GetCurrentDeck(true) is { } deck)
        {
            pupil = GameUserManager.CreateDummyUser(
                users,
                Pupil,
                enumTeam.Blue,
                userData.nick,
                rank,
                userData.rankID,
                _iconId: 0,
                userData.PlayerTeamName,
                userData.matchPoint,
                userData.TopRankPoint,
                _ranking: 0
            );
            pupil.SetAiDeck(deck, userData);
        }
        PlayerList.Player[] players = [pupil, teacher];
        NetworkPlayerExtension.SetTutorialDeck(players, _configData);
        WatchedBattle.Forget();
        SetGameMode(DB.Instance.ConfigData.GAME_MODE);
        GameMain.InitializeGameMain(
            K.Logic.GameMain.Platform.Client,
            isEditor ? enumPlayMode.EditorTutorial : enumPlayMode.Tutorial,
            _randomSeed: 0,
            players,
            _inputQueue: null,
            Pupil,
            GAME_TYPE.pvp
        );
        LoadingUI loading = LoadingOf(userData.GetNextHaveToPlayTutorial());
        if (changeScene)
        {
            ChangeScene(SceneEnum.GamePvp, loading);
        }
        else if (!isEditor && SceneGame.Instance is { } scene)
        {
            ShowLesson(loading);
            scene.OnReStart(false);
        }

        PlayerList.Player Unnamed(long id, enumTeam team) =>
            GameUserManager.CreateDummyUser(
                users,
                id,
                team,
                _nick: "",
                rank,
                rank,
                _iconId: 0,
                _guildteam: "",
                _point: 0,
                _topPoint: 0,
                _ranking: 0
            );
    }

    /// <summary>Shows a line that a character says to the player. It stays until the next call, which shows another line or none.</summary>
    public static void SetVisible_TutorialScript(TutorialScriptProperty? data, bool visible)
    {
        if (Instance is not { } hub)
            return;
        if (
            visible
            && !hub.scriptText.IsAlive()
            && GUIMgr.BottomAnchor is { } place
            && K.ResourceManager.Load<Blueprint>(TutorialScriptPath) is { } layout
        )
            hub.scriptText = UiTree.Add(place, layout).Get<TutorialScriptTextUI>();
        if (visible && data != null)
            hub.scriptText.OrNone()?.Show(data);
        else
            hub.scriptText.OrNone()?.Hide();
    }

    private static LoadingUI LoadingOf(TutorialProperty? next) =>
        next?.SEQUANCE_CHECK switch
        {
            1 => LoadingUI.LoadingTutorial,
            2 => LoadingUI.LoadingFirstTutorial,
            _ => LoadingUI.LoadingImage,
        };
}
