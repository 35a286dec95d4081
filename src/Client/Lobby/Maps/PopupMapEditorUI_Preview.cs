using System.Collections;
using K.Logic.BT;
using RuneClash.Battle;

namespace RuneClash.Lobby;

/// <summary>Shows a small battle on a board. It uses the preview scene of the cards, with the camera farther away.</summary>
public sealed class PopupMapEditorUI_Preview : Component
{
    public UITexture? previewTexture;
    public HUDRoot? popupHUD;

    // Corrects the positions of the bars above units in the preview picture.
    public float retouchHudPosMaxX = -0.15f;
    public float retouchPosY_Add;
    public float retouchPosY_Multi = 1;
    public float retouchPosY_Pow = 1;

    private Routine? loading;
    private Action? doneLoading;
    private MapProperty? map;

    private static BTPreviewSimulator? Stage => BTPreviewSimulator.Instance;

    /// <param name="doneLoading">Runs each time that the battle begins, or if the board has no preview.</param>
    public void InitDelegate(Action doneLoading) => this.doneLoading = doneLoading;

    public bool IsLoading() => loading != null;

    public void Begin(MapProperty map)
    {
        this.map = map;
        if (loading != null)
            return;
        if (!BT_Root.isExistBehaviorTree(map.PREVIEW_NAME))
            doneLoading?.Invoke();
        else if (Stage is { IsReady: true })
            Play();
        else
        {
            // it may still show the last frame from the last time
            previewTexture.Show(false);
            loading = RunPatiently(Load());
        }
    }

    /// <summary>Unloads the preview scene, even if it is still being loaded.</summary>
    public void Close()
    {
        if (map == null)
            return;
        map = null;
        if (loading != null)
            EndRoutine(loading);
        loading = null;
        if (Stage is { } stage)
        {
            // the picture keeps its last frame while the window fades out
            stage.camera.OrNone()?.Enabled = false;
            stage.Clear();
            stage.TearDown();
        }
        UIFollowTarget.Stage = null;
        Engine.Scenes.Unload(SceneEnum.BTPreviewSimulator.Scene);
    }

    /// <summary>Goes on after a page has covered the preview. Begins again if another preview has ended the stage meanwhile.</summary>
    protected override void HookEnabled()
    {
        if (map == null || loading != null)
            return;
        if (BTPreviewSimulator.IsFree)
            Begin(map);
        else
            Stage?.Resume();
    }

    protected override void HookDisabled()
    {
        if (map != null && loading == null)
            Stage?.Pause();
    }

    private IEnumerator Load()
    {
        yield return BTPreviewSimulator.Load();
        while (Stage is not { IsReady: true })
            yield return null;
        loading = null;
        Play();
    }

    /// <summary>Starts the battle. When it ends, it starts again.</summary>
    private void Play()
    {
        if (Stage is not { } stage || map == null)
            return;
        UIFollowTarget.Stage = () =>
            previewTexture is { } picture
                ? new(
                    stage.camera,
                    stage.uiCamera,
                    picture.Transform,
                    new Vec2(picture.width, picture.height) / MainSystem.GUIMgr.GetRealScreenSize(),
                    retouchHudPosMaxX,
                    retouchPosY_Add,
                    retouchPosY_Multi,
                    retouchPosY_Pow
                )
                : null;
        stage.Init_Action(descMsgActive: null, updatePlayLine: null, timeLineEndEvent: Play, doneLoading: ShowPicture, toNextPhase: null);
        stage.Clear();
        popupHUD.OrNone()?.Reset();
        stage.ShowBoard(map.BASE_PREFAB);
        stage.LoadTimeLineByName(map.PREVIEW_NAME);
    }

    private void ShowPicture()
    {
        previewTexture.OrNone()?.mainTexture = Stage?.load_renderTexture;
        previewTexture.Show(true);
        doneLoading?.Invoke();
    }
}
