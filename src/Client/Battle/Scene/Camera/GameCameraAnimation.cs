using System.Collections;

namespace RuneClash.Battle;

/// <summary>Plays the camera's movement over the board at the start of a battle, and to the loser's side at its end.</summary>
public sealed class GameCameraAnimation : Component
{
    private const string RightClip = "end_camera_right";
    private const string LeftClip = "end_camera_left";
    private const string OpeningClip = "start_camera";

    private static GameCameraAnimation? instance;

    public ClipPlayer? ani;
    public Transform? cameraTM;

    private Action? aniEndCallback;
    private string? playing;
    private Vec3 originLocalPosition;
    private Quat originLocalRotation = Quat.Identity;

    /// <summary>
    /// The movements at the end of a battle. `GameOver` goes to the losing side of the screen, or to the left after a draw. `GameOver_1`
    /// goes to the left and `GameOver_2` to the right.
    /// </summary>
    public enum AniTypes
    {
        None = 0,
        GameOver = 1,
        GameOver_1 = 2,
        GameOver_2 = 3,
    }

    public static GameCameraAnimation? Instance => instance.OrNone();

    /// <summary>
    /// Moves the camera from the enemy's towers back until it shows the whole board. The battle doesn't wait for the end of this clip.
    /// </summary>
    public void PlayOpening()
    {
        if (!ani.IsAlive() || ani[OpeningClip] == null)
            return;
        ani.Play(OpeningClip);
        ani.Rewind(OpeningClip);
        ani.Sample();
    }

    /// <param name="endCallBack">
    /// Runs once when the clip has ended. It doesn't run when the clip is missing, or when <see cref="Reset"/> stops it.
    /// </param>
    public void PlayAnimation(AniTypes type, Action? endCallBack)
    {
        aniEndCallback = endCallBack;
        CameraManager.Instance.Reset();
        string? clip = type switch
        {
            AniTypes.GameOver => MainSystem.GameMain.Rule_.IsWinBottomTeam() ? RightClip : LeftClip,
            AniTypes.GameOver_1 => LeftClip,
            AniTypes.GameOver_2 => RightClip,
            _ => null,
        };
        playing = null;
        if (clip == null || !ani.IsAlive() || ani[clip] == null)
        {
            AnimationEnded();
            return;
        }
        playing = clip;
        ani.Play(clip);
        ani.Rewind(clip);
    }

    public void AnimationEnded()
    {
        if (playing == null)
            return;
        playing = null;
        Action? callback = aniEndCallback;
        aniEndCallback = null;
        callback?.Invoke();
    }

    public void Reset()
    {
        if (ani.IsAlive())
            ani.Stop();
        playing = null;
        if (!cameraTM.IsAlive())
            return;
        cameraTM.LocalPosition = originLocalPosition;
        cameraTM.LocalRotation = originLocalRotation;
    }

    protected override void HookCreated() => instance = this;

    protected override IEnumerator? HookFirstRun()
    {
        if (cameraTM.IsAlive())
        {
            originLocalPosition = cameraTM.LocalPosition;
            originLocalRotation = cameraTM.LocalRotation;
        }
        return null;
    }

    protected override void HookFrame()
    {
        if (playing != null && !(ani.IsAlive() && ani.Playing()))
            AnimationEnded();
    }

    protected override void HookDestroyed()
    {
        if (instance == this)
            instance = null;
    }
}
