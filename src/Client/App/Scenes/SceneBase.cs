using System.Collections;
using K.Utils;
using Orvick;
using RuneClash.Lobby;

namespace RuneClash.App;

/// <summary>
/// Base class for the root component of a scene. It registers the scene with <see cref="MainSystem"/>, fades it in and out, and plays its
/// music. Subclasses that override one of the hooks must also call the base method. <see cref="HookFirstRun"/> takes more than one frame,
/// so an override of it must wait until the base method has ended.
/// </summary>
public abstract class SceneBase : Component
{
    /// <summary>A fade ends when only this share of it remains.</summary>
    private const float FadeRest = 0.1f;

    /// <summary>Seconds by which a fade advances in each sixtieth of a second. So it runs a little faster than its duration says.</summary>
    private const float FadeStep = 0.02f;

    private UiRoot? uiRoot_;
    private Panel? uiPanel_;
    private UICamera? uiCamera_;
    private Routine? fadeRoutine;

    public SoundClip? bgm;

    protected virtual SoundClip? Music => bgm;

    public UiRoot? UiRoot => uiRoot_.OrNone();

    public UICamera? UiCamera => uiCamera_.OrNone();

    public bool IsRunningFade { get; private set; }

    /// <summary>The last result of <see cref="GetAspectScale"/>.</summary>
    public float aspectScale { get; private set; } = 1;

    /// <summary>Lowers the frame rate while the player touches nothing.</summary>
    public virtual bool EnableFrameDrop => true;

    public virtual bool EnableTouchPoint => true;

    public virtual bool IsUseBackKey => true;

    public virtual bool uiCameraClearSolid => false;

    public virtual bool useOutGameBackground => false;

    public virtual void PlayBgmWhenSceneStart() => PlayBgAudio();

    /// <summary>Called before the scene ends, and before it shows the next battle or a replay.</summary>
    public virtual void OnClear(bool isDestroy) { }

    public virtual bool OnClick_BackButton() => false;

    public virtual void GoPreScene() { }

    /// <summary>Called at the end of a change to this scene, when it has faded in.</summary>
    public virtual void OnLoadCompleted() { }

    /// <summary>
    /// Adds a notice for a link that leads into the game, for example from a page of the publisher. When the player is in the lobby, the
    /// notice does what the link asks for.
    /// </summary>
    public virtual void OnDeepLinkProcess_VelmoraSDK()
    {
        VelmoraSDK.DeepLinkCommand command = VelmoraSDK.Instance.DeepLinkCmd;
        if (command.cmd == VelmoraSDK.DeepLinkCommand.Cmd.move_to_shop)
            NoticeManager.Instance.AddIfNotExist<Notice_MoveScene>().SetData(command);
        else if (command.cmd == VelmoraSDK.DeepLinkCommand.Cmd.verifyRM)
            NoticeManager.Instance.AddIfNotExist<Notice_BillingRM>();
    }

    public void PlayBgAudio()
    {
        if (Music.OrNone() is { } music)
            AudioManager.PlayBGM(music, true);
    }

    public void BeginFade(bool fadeIn, float duration)
    {
        if (!uiPanel_.IsAlive())
            return;
        EndRoutine(fadeRoutine);
        uiPanel_.alpha = fadeIn ? 0 : 1;
        IsRunningFade = true;
        fadeRoutine = RunRoutine(Fade(uiPanel_, fadeIn, duration));
    }

    /// <summary>Makes the panel opaque. A fade stops a little before its end, and other panels would shine through.</summary>
    internal void EndFadeIn() => uiPanel_.OrNone()?.alpha = 1;

    /// <summary>Aspect ratio of the usable screen, divided by that of the design. Above 1 if the screen is wider.</summary>
    public float GetAspectScale()
    {
        Area safe = Display.SafeArea;
        float design = UiRoot is { } root ? (float)root.designWidth / root.designHeight : 16 / 9f;
        return aspectScale = safe.Width / safe.Height / design;
    }

    public static void ForceShowOutgameBackground() => OutGameBg.Instance?.Show(true);

    public void ShowOutgameBackground() => OutGameBg.Instance?.Show(useOutGameBackground);

    /// <summary>
    /// Switches off the scene's own interface camera. The camera of <see cref="MainSystem"/> draws the interfaces of all scenes.
    /// </summary>
    public void HideUICamera() => UiCamera?.Obj.SetActive(false);

    protected override void HookCreated()
    {
        MainSystem.LoadMain();
        uiCamera_ = Obj.Below<UICamera>(true);
        uiRoot_ = Obj.Get<UiRoot>();
        uiPanel_ = Obj.Get<Panel>();
    }

    protected override IEnumerator? HookFirstRun()
    {
        MainSystem.OnActiveScene(this);
        if (uiPanel_.IsAlive() && MainSystem.wasCreated && MainSystem.IsFadeInLoadingType())
            uiPanel_.alpha = 0;
        ForceShowOutgameBackground();
        yield return null;
        ShowOutgameBackground();
        MainSystem.SetCameraUiMode(uiCameraClearSolid);
        HideUICamera();
        PlayBgmWhenSceneStart();
    }

    protected override void HookFrame()
    {
        if (MainSystem.wasCreated && IsUseBackKey && !MainSystem.SceneChanging && KeyInput.IsPressedBackKey())
            GoPreScene();
    }

    protected override void HookDestroyed() => HideUICamera();

    private IEnumerator Fade(Panel panel, bool fadeIn, float duration)
    {
        for (float elapsed = FadeStep; ; elapsed += FadeStep * Clock.Pictures)
        {
            float remaining = duration > elapsed ? (duration - elapsed) / duration : 0;
            panel.alpha = fadeIn ? 1 - remaining : remaining;
            if (remaining <= FadeRest)
                break;
            yield return null;
        }
        IsRunningFade = false;
    }
}
