using System.Collections;

namespace RuneClash.Lobby;

/// <summary>Announces something that the player has earned. When he has seen it, it flies to its place in the lobby.</summary>
public abstract class HonourPopup : GUIWindowBase
{
    public SceneObject? rootToggle;
    public ClipPlayer? popupAni;

    /// <summary>Flies.</summary>
    public SceneObject? flyFx;

    /// <summary>How far it has come, by the share of its time.</summary>
    public KeyCurve? flyCurve;

    public float delayTime = 1;
    public float flyTime = 1;
    public float finishTime = 1;

    protected NoticeBase? notice { get; set; }

    /// <summary>Where it belongs.</summary>
    protected abstract Transform? PlaceIn(MainUI lobby);

    protected abstract void OnLanded(MainUI lobby);

    [TrellisEventHandler]
    public void OnBackgroundClick() => onBack();

    /// <summary>Not before it is wholly there.</summary>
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
