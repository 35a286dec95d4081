/*
 * Fills the panels of the two players and plays the clips that present them or the result. Init or
 * InitAiPlay must come first, because it chooses the opponent's panel, passes on the data and
 * looks up the clip states that PlayUIAni needs. From then on HookFrame polls the clip player and
 * runs the waiting action once nothing is playing.
 */
using RuneClash.Lobby;

namespace RuneClash.Battle;

/// <summary>Presents both players of a battle while it is loading.</summary>
public class InGameHrInfoManager : Component
{
    // In a practice battle, aiHrInfoUI is shown instead of topHrInfoUI.
    public InGameHrInfoUI? topHrInfoUI;
    public InGameHrInfoUI? bottomHrInfoUI;
    public InGameHrInfoUI? aiHrInfoUI;

    public SceneObject? VsObj;
    public ClipPlayer? uiAnimation;
    public string hrInfoUIShowAnimation = "Loading_Versus_UserInfo";
    public string resultShowAnimation = "UserInfo_GameResult";
    public UIAudioSFX? uiAudioSFX;
    public GameTipItem? gameTip;

    /// <summary>
    /// Read while the panels are filled, so SetLoadingType has to come before Init or InitAiPlay. A
    /// later change does not redraw them.
    /// </summary>
    private LoadingUI loadingType = LoadingUI.LoadingVersus_Pvp;
    private ClipState? hrInfoUIShowAniState;
    private ClipState? resultShowAniState;
    /// <summary>
    /// Waits for HookFrame. A new PlayUIAni replaces a waiting action without calling it.
    /// </summary>
    private Action? aniEndAction;

    public void SetLoadingType(LoadingUI type) => loadingType = type;

    public void Init(GameUser? topUser, GameUser? bottomUser, int totalPlayer)
    {
        ChooseOpponent(false);
        topHrInfoUI.OrNone()?.SetData(topUser, loadingType, false);
        bottomHrInfoUI.OrNone()?.SetData(bottomUser, loadingType, true);
        Rest();
    }

    public void InitAiPlay(GameUser? topUser, GameUser? bottomUser, enumDifficulty difficulty)
    {
        ChooseOpponent(true);
        aiHrInfoUI.OrNone()?.SetDataAi(topUser, difficulty);
        bottomHrInfoUI.OrNone()?.SetData(bottomUser, loadingType, true);
        // Has to follow SetData, which shows the score and the rank name again when the loading
        // type is a ranked one.
        bottomHrInfoUI.OrNone()?.HideRankPoint();
        Rest();
    }

    /// <param name="aniDone">
    /// Called at the end of the animation, or in the next frame when the phase has none. Not called without <see cref="uiAnimation"/>.
    /// </param>
    /// <returns>Length of the animation in seconds.</returns>
    public float PlayUIAni(InGameUI.ProducePhase phase, Action? aniDone)
    {
        if (!uiAnimation.IsAlive())
            return 0;
        StopUIAni();
        aniEndAction = aniDone;
        ClipState? state = phase switch
        {
            InGameUI.ProducePhase.ResultShow => resultShowAniState,
            InGameUI.ProducePhase.HrInfoUIShow => hrInfoUIShowAniState,
            _ => null,
        };
        if (state == null)
            return 0;
        // StopUIAni has just left the intro state at its end, so without this the intro would have
        // nothing left to play.
        state.Time = 0;
        uiAnimation.Play(state.Name);
        uiAnimation.Sample();
        if (phase == InGameUI.ProducePhase.HrInfoUIShow)
            uiAudioSFX.OrNone()?.PlayCurSFX();
        return state.Length;
    }

    /// <summary>Ends the animation. Both players stand in their final places then.</summary>
    public void StopUIAni()
    {
        if (!uiAnimation.IsAlive() || hrInfoUIShowAniState is not { } state)
            return;
        uiAnimation.Rewind();
        uiAnimation.Play(state.Name);
        // Jumps to the last pose and samples it before Stop, so the panels take their final places
        // at once. A waiting action is kept, and HookFrame runs it later.
        state.Time = state.Length;
        uiAnimation.Sample();
        uiAnimation.Stop();
    }

    public void InitializeUI() => Obj.SetActive(false);

    public void ShowVersusObj(bool show) => VsObj.Show(show);

    public void InitGameTip() => gameTip.OrNone()?.InitForDefault(MainSystem.userData.matchPoint);

    protected override void HookFrame()
    {
        if (aniEndAction is not { } done || (uiAnimation.IsAlive() && uiAnimation.Playing()))
            return;
        // Cleared before the call, so that an action which starts another animation does not lose
        // the new action it registers.
        aniEndAction = null;
        done();
    }

    private void ChooseOpponent(bool isAi)
    {
        aiHrInfoUI.Show(isAi);
        topHrInfoUI.Show(!isAi);
    }

    /// <summary>
    /// Drops an action left from an earlier battle and looks up the states before StopUIAni, which
    /// does nothing while the intro state is null.
    /// </summary>
    private void Rest()
    {
        aniEndAction = null;
        hrInfoUIShowAniState = uiAnimation.OrNone()?[hrInfoUIShowAnimation];
        resultShowAniState = uiAnimation.OrNone()?[resultShowAnimation];
        InitGameTip();
        StopUIAni();
    }
}
