using System.Collections;
using RuneClash.App;
using RuneClash.Media;
using RuneClash.Net;
using RuneClash.Ui;

namespace LoadingTip;

/// <summary>The pictures and the film of one Herald, for <see cref="HrInfoPage"/>.</summary>
public sealed class HrInfoResource : Component
{
    public Texture? charRgbImage;
    public Texture? charAlphaImage;

    /// <summary>The film's file, below the content folder.</summary>
    public string videoPath = "";
}

/// <summary>
/// Shown during a long download. Presents one Herald after the other, each with portrait, description and film. The player swipes to the
/// next one, or waits for it.
/// </summary>
public sealed class HrInfoPage : Component
{
    /// <summary>Seconds between the end of a film and the next Herald.</summary>
    private const float NextTime = 3;

    /// <summary>Seconds for which a Herald without a film is shown.</summary>
    private const float StillTime = 6;

    private const float FadeTime = 0.1f;

    /// <summary>Template of the buttons that select a Herald.</summary>
    public Toggle? gnbTemplate;

    public Transform? gnbParent;
    public Transform? resourceParent;
    public Table? gnbGrid;

    /// <summary>The button that plays the film again.</summary>
    public SceneObject? playToggle;

    public VideoScreen? videoPlayer;
    public UITexture? videoTexture;
    public UITexture? charTexture;
    public int videoWidth = 512;
    public int videoHeight = 512;
    public float changeDistance = 100;
    public PositionTween? changeTweenPosition;
    public AlphaTween? changeTweenAlpha;

    private readonly List<Toggle> gnbList = [];
    private readonly Dictionary<Toggle, LoadingTipProperty> gnbTable = [];
    private LoadingTipProperty? data;
    private HrInfoResource? resource;
    private Texture? videoImage;
    private Routine? change;
    private Routine? film;
    private Routine? next;
    private bool isSeen;
    private bool hasFailed;
    private bool isSwiping;

    private bool IsChanging => changeTweenAlpha is { Enabled: true };

    public bool IsActive() => data != null;

    public void SetActive(bool on) => Obj.SetActive(on);

    /// <param name="direction">0 shows the Herald at once, 1 moves him in from the right, −1 from the left.</param>
    public void Refresh(LoadingTipProperty row, int direction)
    {
        EndRoutine(change);
        change = RunRoutine(ChangeTo(row, direction));
    }

    /// <summary>Shows the Herald that many places further. After the last one comes the first.</summary>
    public void Refresh(int delta)
    {
        int shown = gnbList.FindIndex(static toggle => toggle is { value: true, Obj.OwnActive: true });
        int count = gnbList.FindAll(static toggle => toggle.Obj.OwnActive).Count;
        if (shown >= 0)
            Refresh(gnbTable[gnbList[(shown + delta + count) % count]], delta);
    }

    [TrellisEventHandler]
    public void OnGnbClick(Toggle toggle)
    {
        if (data == null || !gnbTable.TryGetValue(toggle, out LoadingTipProperty? row))
            return;
        // The last change is still running. The touch has selected another button already, so set it back.
        if (IsChanging)
            ShowToggles(data);
        else
            Refresh(row, Math.Sign(row.ORDER - data.ORDER));
    }

    [TrellisEventHandler]
    public void OnPlayClick()
    {
        EndRoutine(next);
        playToggle.Show(false);
    }

    public void Clear()
    {
        foreach (Routine? each in (Routine?[])[change, film, next])
            EndRoutine(each);
        // a tween that still runs would also move the next Herald
        foreach (Tweener? tween in (Tweener?[])[changeTweenAlpha, changeTweenPosition])
            tween.OrNone()?.Enabled = false;
        if (videoTexture.IsAlive())
            videoTexture.mainTexture = null;
        if (videoPlayer.IsAlive())
        {
            videoPlayer.Stop();
            videoPlayer.Target = null;
            videoPlayer.Sound = null;
        }
        Engine.Destroy(resource.OrNone()?.Obj);
        foreach (Toggle toggle in gnbList)
            Engine.Destroy(toggle.Obj);
        gnbList.Clear();
        gnbTable.Clear();
        data = null;
        resource = null;
    }

    protected override void HookCreated()
    {
        gnbTemplate.Show(false);
        if (videoPlayer.IsAlive())
        {
            videoPlayer.Failed += (_, _) => hasFailed = true;
            videoPlayer.Ended += _ => isSeen = true;
        }
    }

    protected override void HookEnabled()
    {
        UICamera.onDragStart.Add(BeginSwipe);
        UICamera.onDrag.Add(Swipe);
    }

    protected override void HookDisabled()
    {
        UICamera.onDragStart.Remove(BeginSwipe);
        UICamera.onDrag.Remove(Swipe);
    }

    protected override void HookDestroyed()
    {
        Engine.DestroyNow(videoImage);
        videoImage = null;
    }

    private IEnumerator ChangeTo(LoadingTipProperty row, int direction)
    {
        EndRoutine(next);
        if (direction != 0)
            yield return Slide(0, new Vec3(-changeDistance * direction, 0, 0), null);
        Show(row);
        yield return null;
        if (direction != 0)
            yield return Slide(1, Vec3.Zero, new Vec3(changeDistance * direction, 0, 0));
        if (changeTweenAlpha.IsAlive())
            changeTweenAlpha.value = 1;
        if (changeTweenPosition.IsAlive())
            changeTweenPosition.value = Vec3.Zero;
    }

    private IEnumerator Slide(float alpha, Vec3 to, Vec3? from)
    {
        if (!changeTweenAlpha.IsAlive() || !changeTweenPosition.IsAlive())
            yield break;
        changeTweenAlpha.from = changeTweenAlpha.value;
        changeTweenAlpha.to = alpha;
        changeTweenPosition.from = from ?? changeTweenPosition.value;
        changeTweenPosition.to = to;
        foreach (Tweener tween in (Tweener[])[changeTweenAlpha, changeTweenPosition])
        {
            tween.ResetToBeginning();
            tween.PlayForward();
        }
        while (changeTweenPosition is { Enabled: true })
            yield return null;
    }

    private void Show(LoadingTipProperty row)
    {
        data = row;
        Engine.Destroy(resource.OrNone()?.Obj);
        resource = K.ResourceManager.Load<Blueprint>($"ui/loading_tip/HrInfo_{row.LOADING_TIP_ID}") is { } layout
            ? UiTree.Add(resourceParent ?? Transform, layout).Get<HrInfoResource>()
            : null;
        if (charTexture.IsAlive())
        {
            charTexture.mainTexture = resource?.charRgbImage;
            charTexture.alphaTexture = resource?.charAlphaImage;
        }
        ShowToggles(row);
        EndRoutine(film);
        film = RunRoutine(PlayFilm(resource?.videoPath ?? ""));
    }

    private void ShowToggles(LoadingTipProperty shown)
    {
        List<LoadingTipProperty> rows = HrListPage.HeraldsFor(shown.USER_TYPE);
        for (int i = 0; gnbTemplate.IsAlive() && i < rows.Count; i++)
        {
            if (i == gnbList.Count)
            {
                gnbList.Add(UiTree.Add(gnbParent ?? Transform, gnbTemplate.Obj).Get<Toggle>()!);
                gnbTable[gnbList[i]] = rows[i];
            }
            gnbList[i].Obj.SetActive(true);
            gnbList[i].Set(rows[i].LOADING_TIP_ID == shown.LOADING_TIP_ID, false);
        }
        for (int i = rows.Count; i < gnbList.Count; i++)
            gnbList[i].Obj.SetActive(false);
        gnbGrid.OrNone()?.Reposition();
    }

    /// <summary>
    /// Plays the film. The next Herald follows some seconds after its end, unless the player plays it again. Without a film, or after an
    /// error, the next Herald follows after some seconds, too.
    /// </summary>
    private IEnumerator PlayFilm(string path)
    {
        EndRoutine(next);
        playToggle.Show(false);
        videoTexture.Show(false);
        if (!videoPlayer.IsAlive() || path == "")
        {
            yield return Wait.Seconds(StillTime);
            Refresh(1);
            yield break;
        }
        videoPlayer.Stop();
        videoPlayer.Target = videoImage ??= Texture.NewPage("film", videoWidth, videoHeight);
        videoPlayer.Sound = AudioManager.BgmAudioSource;
        videoPlayer.Address = path;
        while (true)
        {
            hasFailed = false;
            isSeen = false;
            videoPlayer.Prepare();
            while (!videoPlayer.IsPrepared && !hasFailed)
                yield return null;
            if (hasFailed)
            {
                yield return Wait.Seconds(StillTime);
                Refresh(1);
                yield break;
            }
            // Go back to the beginning. After its end, the film waits there until the player plays it again.
            videoPlayer.Time = 0;
            videoPlayer.StepFrame();
            yield return Wait.FrameEnd;
            if (videoTexture.IsAlive())
            {
                videoTexture.mainTexture = videoImage;
                videoTexture.Obj.SetActive(true);
                AlphaTween.Begin(videoTexture.Obj, FadeTime, 1);
            }
            while (playToggle is { OwnActive: true })
                yield return null;
            videoPlayer.Play();
            while (!isSeen && !hasFailed)
                yield return null;
            playToggle.Show(true);
            next = RunRoutine(GoOn());
        }
    }

    private IEnumerator GoOn()
    {
        yield return Wait.Seconds(NextTime);
        Refresh(1);
    }

    private void BeginSwipe(SceneObject? on) => isSwiping = true;

    /// <summary>
    /// Shows the next or the previous Herald after a quick swipe. One swipe leads to only one other Herald, however far it goes.
    /// </summary>
    private void Swipe(SceneObject? on, Vec2 moved)
    {
        if (!isSwiping || IsChanging || UICamera.activeTouch is not { } touch)
            return;
        AppManifest.SwipeGesture rule = MainSystem.Manifest_.swipe_gesture;
        // A desktop doesn't tell how many pixels an inch has, so the manifest does.
        float inches = (touch.position.X - touch.startPosition.X) / rule.dpi;
        if (touch.held > rule.time || MathF.Abs(inches) <= rule.threshold)
            return;
        isSwiping = false;
        Refresh(-Math.Sign(inches));
    }
}
