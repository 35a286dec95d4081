using System.Collections;

namespace RuneClash.Ui;

/// <summary>Shows a mark where the player touches the screen.</summary>
public class TouchPointer : Component
{
    public SceneObject? pointer;

    /// <summary>Seconds of game time for which the mark is visible. 0 = it stays, and the next touch moves it.</summary>
    public float lifeTime;

    private Routine? running;

    public void Play(Vec3 touchPosition)
    {
        if (!pointer.IsAlive())
            return;
        pointer.Transform.Position = touchPosition;
        pointer.SetActive(false);
        EndRoutine(running);
        running = RunRoutine(PlayRoutine());
    }

    protected override void HookLate()
    {
        if (!Pointer.WentDown || MainSystem.SceneBase_ is not { EnableTouchPoint: true } || MainSystem.uiCamera is not { } camera)
            return;
        Play(camera.cachedCamera.FromScreen(new(Pointer.Position, 0)) with { Z = 0 });
    }

    private IEnumerator PlayRoutine()
    {
        pointer!.SetActive(true);
        foreach (Tweener tween in pointer.All<Tweener>())
        {
            tween.ResetToBeginning();
            tween.PlayForward();
        }
        if (lifeTime <= 0)
            yield break;
        yield return Wait.Seconds(lifeTime);
        pointer.Show(false);
    }
}
