using System.Collections;

namespace RuneClash.Lobby;

/// <summary>
/// Base of the popups that announce a new title or a new grade of mastery. When the player closes the popup, an effect flies to the lobby:
/// to the player's icon after a new title, and to the mastery of his Herald after a new grade.
/// </summary>
public abstract class HonourPopup : GUIWindowBase
{
    public SceneObject? rootToggle;
    public ClipPlayer? popupAni;

    /// <summary>The effect that flies to the lobby.</summary>
    public SceneObject? flyFx;

    /// <summary>Maps the share of <see cref="flyTime"/> that has passed to the share of the way that the effect has flown.</summary>
    public KeyCurve? flyCurve;

    /// <summary>Seconds before the effect flies.</summary>
    public float delayTime = 1;

    /// <summary>Seconds that the effect flies.</summary>
    public float flyTime = 1;

    /// <summary>Seconds after the flight until the popup closes.</summary>
    public float finishTime = 1;

    protected NoticeBase? notice { get; set; }

    /// <summary>The place in the lobby to which the effect flies.</summary>
    protected abstract Transform? PlaceIn(MainUI lobby);

    protected abstract void OnLanded(MainUI lobby);

    [TrellisEventHandler]
    public void OnBackgroundClick() => onBack();

    /// <summary>Closes the popup, unless its opening animation is still running.</summary>
    public override bool onBack()
    {
        if (popupAni is { } opening && opening.IsAlive() && opening.Playing())
            return false;
        if (rootToggle is not { OwnActive: true } shown)
            return false;
        shown.SetActive(false);
        AudioManager.PlaySFXEtc(EnumSoundData.touch_back);
        RunPatiently(CloseAsync());
        return false;
    }

    public override void onClose()
    {
        NoticeBase? told = notice;
        notice = null;
        told?.SetComplete(true);
        base.onClose();
    }

    protected override void HookCreated()
    {
        rootToggle.Show(false);
        flyFx.Show(false);
    }

    private IEnumerator CloseAsync()
    {
        if (MainSystem.GUIMgr.GetUI<GUIWindow_MainUI>()?.GetWindowBase() is { } lobby && flyFx.IsAlive() && PlaceIn(lobby) is { } place)
        {
            yield return Wait.Seconds(delayTime);
            flyFx.SetActive(true);
            (Vec3 start, Vec3 end) = (flyFx.Transform.Position, place.Position);
            for (float time = 0; time < flyTime; time += Clock.Delta)
            {
                flyFx.Transform.Position = Vec3.Lerp(start, end, flyCurve?.At(time / flyTime) ?? time / flyTime);
                yield return null;
            }
            flyFx.SetActive(false);
            OnLanded(lobby);
            yield return Wait.Seconds(finishTime);
        }
        CloseWindow(false);
    }
}
