using RuneClash.Lobby;

namespace RuneClash.Battle;

/// <summary>
/// One player's panel at the top of the battle, with his name and his score. The score is enlarged for a moment when he wins a point or, in
/// the mode <see cref="enumGameMode.LIFE"/>, when his towers lose health.
/// </summary>
public abstract class BaseInGameUserInfo : Component
{
    public enum enumFadeType
    {
        On = 0,
        Off = 1,
        FadeIn = 2,
        FadeOut = 3,
    }

    private const string HitClip = "Ingame_Hit";

    public UIAudioSFX? uiAudioSFX;
    public ClipPlayer? aniComponent;

    /// <summary>Place to which the points fly when this player wins them.</summary>
    public Transform? scoreBoardTarget;

    /// <summary>Light behind the picture of the player's Herald, in his colour.</summary>
    public UISprite? scoreBG;

    public UILabel? scoreLabel;
    public UINumericLabel? scoreNumLabel;
    public SceneObject? nicknameRoot;
    public UILabel? nicknameLabel;

    // Parts that `ScoreChangeStart` animates. The other arrays hold the seconds, the scale and the offsets for the part with the same
    // index.
    public Transform?[] scoreChangeTarget = [];
    public float[] scoreChangeShakeTime = [];
    public KeyCurve?[] scoreChangeScale = [];
    public KeyCurve?[] scoreChangeAniX = [];
    public KeyCurve?[] scoreChangeAniY = [];
    public KeyCurve?[] scoreChangeAniZ = [];

    public UILabel? tutorialTopHPLabel;
    public UISprite? tutorialTopHPSprite;
    public SceneObject?[] warnningEffect = [];
    public SceneObject?[] scoreChangeEffect = [];
    public float scoreChangeEffectTime = 0.5f;

    /// <summary>Picture of the player's Herald, with his skin.</summary>
    public UISprite? hrFace;

    private float[] scoreChangeShakeTick = [];
    private Vec3[] originPos = [];
    private Vec3[] originScale = [];
    private Color originScoreColor = Color.White;
    private float scoreChangeEffectTick;
    private (float From, float To, float Time, float Tick) tutorialTopHPBar = (0, 0, -1, 0);

    protected GameUser? user { get; private set; }

    protected InGameUI? ingameUI { get; private set; }

    protected enumGameMode gameMode { get; private set; }

    public string nickName { get; private set; } = "";

    public enumTeam Team => user?.Team ?? enumTeam.Unknown;

    public bool IsNickNameAble => nickName != "";

    public virtual void Init(enumGameMode gameMode, InGameUI ingameUI, GameUser? user)
    {
        this.gameMode = gameMode;
        this.ingameUI = ingameUI;
        this.user = user;
        nickName = "";
        if (user == null)
            return;
        nickName = user.gameMain_ is { IsTutorial: true } ? StringTable.Get(user.NickName) : user.NickName;
        nicknameLabel.Write(nickName);
        int herald = user.Deck.HeraldCard?.CardBaseId ?? 0;
        int skin = user.Deck.HeraldSkilnID;
        Pictures.ShowHerald(hrFace, herald, skin);
        if (scoreBG.IsAlive())
            scoreBG.color = DB_OutGame.Instance.FindCardPortrait(herald, skin)?.GetLobbyColor() ?? Color.White;
    }

    public virtual void ActiveNicknameRoot(bool isShown) => nicknameRoot.Show(isShown);

    /// <summary>
    /// Lets a tutorial fill or empty <see cref="tutorialTopHPSprite"/> gradually, from one ratio to another within <paramref name="time"/>
    /// seconds. A negative time stops this. No layout has this sprite at present.
    /// </summary>
    public virtual void Init_TutorialTopHPBar(float from, float to, float time) => tutorialTopHPBar = (from, to, time, 0);

    public virtual void SetScoreColor(Color color)
    {
        if (!scoreLabel.IsAlive())
            return;
        originScoreColor = scoreLabel.color;
        scoreLabel.color = color;
    }

    public virtual void RevertScoreColor()
    {
        if (scoreLabel.IsAlive())
            scoreLabel.color = originScoreColor;
    }

    public virtual void ActiveWarnningEffect(bool isOn) => Show(warnningEffect, isOn);

    public virtual void InitDraw()
    {
        scoreLabel.Write("-");
        scoreNumLabel.OrNone()?.SetNumber(0);
        ActiveWarnningEffect(false);
    }

    /// <summary>
    /// Fills the player's health bar up to this ratio, from 0 to 1, at the beginning of a battle. Not called at present, because
    /// `BattleUI_UserInitProduceDelay` and `BattleUI_UserInitProduceTime` are 0 in `hud.json`.
    /// </summary>
    public virtual void Init_Produce(float ratio) { }

    /// <summary>Called in each drawn frame while the interface of the battle slides in and while the battle runs.</summary>
    public virtual void Refresh()
    {
        for (int i = 0; i < scoreChangeShakeTick.Length; i++)
            if (scoreChangeShakeTick[i] > 0)
                ScoreChangeShakeDoing(i, Clock.Delta);
        if (scoreChangeEffectTick > 0)
            ScoreChangeEffectDoing(Clock.Delta);
        Refresh_Tutorial();
    }

    public virtual void Preload() { }

    public virtual void OnScoreUnitDie(Unit? unit) { }

    public virtual void SetScoreAlpha(float alpha) { }

    public virtual void ActiveScore(bool active, bool delayInactive, bool fade) { }

    public virtual void ScoreChangeStart()
    {
        uiAudioSFX.OrNone()?.PlayCurSFX();
        for (int i = 0; i < scoreChangeShakeTick.Length; i++)
            if (scoreChangeShakeTick[i] > 0)
                ScoreChangeEnd(i);
        scoreChangeShakeTick = [.. scoreChangeShakeTime];
        originPos = Array.ConvertAll(scoreChangeTarget, static target => target.OrNone()?.LocalPosition ?? Vec3.Zero);
        originScale = Array.ConvertAll(scoreChangeTarget, static target => target.OrNone()?.LocalScale ?? Vec3.One);
        if (aniComponent.IsAlive() && !aniComponent.Playing(HitClip))
            aniComponent.Play(HitClip);
        ScoreChangeEffect(false);
        scoreChangeEffectTick = scoreChangeEffectTime;
        ScoreChangeEffect(true);
    }

    public virtual void ScoreChangeEffect(bool isOn) => Show(scoreChangeEffect, isOn);

    public virtual void ScoreChangeEffectDoing(float deltaTime)
    {
        scoreChangeEffectTick = MathF.Max(scoreChangeEffectTick - deltaTime, 0);
        if (scoreChangeEffectTick == 0)
            ScoreChangeEffect(false);
    }

    public virtual void ScoreChangeShakeDoing(int index, float deltaTime)
    {
        bool hasCurves =
            index < scoreChangeAniX.Length
            && index < scoreChangeAniY.Length
            && index < scoreChangeAniZ.Length
            && index < scoreChangeScale.Length;
        if (index >= scoreChangeShakeTime.Length || index >= originPos.Length || !hasCurves)
            return;
        if (scoreChangeTarget[index].OrNone() is not { } target)
            return;
        scoreChangeShakeTick[index] = MathF.Max(scoreChangeShakeTick[index] - deltaTime, 0);
        float time = scoreChangeShakeTime[index];
        float ratio = time > 0 ? (time - scoreChangeShakeTick[index]) / time : 1;
        target.LocalPosition =
            originPos[index] + new Vec3(At(scoreChangeAniX[index]), At(scoreChangeAniY[index]), At(scoreChangeAniZ[index]));
        target.LocalScale = new(scoreChangeScale[index]?.AtRatio(ratio) ?? 1);
        if (scoreChangeShakeTick[index] == 0)
            ScoreChangeEnd(index);

        float At(KeyCurve? curve) => curve?.AtRatio(ratio) ?? 0;
    }

    public virtual void ScoreChangeEnd(int index)
    {
        if (index >= originPos.Length || scoreChangeTarget[index].OrNone() is not { } target)
            return;
        target.LocalPosition = originPos[index];
        target.LocalScale = originScale[index];
    }

    public virtual void TopBarTowerAttackUI(Unit? target) { }

    public virtual void LinkSubGuadian(int index, Unit unit) { }

    public virtual void Tutorial_Produce(float ratio)
    {
        if (tutorialTopHPSprite.IsAlive())
            tutorialTopHPSprite.fillAmount = ratio;
        tutorialTopHPLabel.Write(Percent(ratio));
    }

    public virtual void Refresh_Tutorial()
    {
        if (tutorialTopHPBar.Time < 0)
            return;
        tutorialTopHPBar.Tick += Clock.Delta;
        (float from, float to, float time, float tick) = tutorialTopHPBar;
        Tutorial_Produce(float.Lerp(from, to, time > 0 ? MathF.Min(tick / time, 1) : 1));
        if (tick > time)
            Init_TutorialTopHPBar(0, 0, -1);
    }

    internal static string Percent(float ratio) => Percent((int)MathF.Round(ratio * 100, MidpointRounding.AwayFromZero));

    protected static string Percent(int percent) => StringTable.GetFormat("COMMON_DATATYPE2", percent);

    private static void Show(SceneObject?[] objects, bool isOn)
    {
        foreach (SceneObject? each in objects)
            each.Show(isOn);
    }
}
