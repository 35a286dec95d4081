namespace RuneClash.Battle;

/// <summary>Shows an effect close to the viewer when the opening animation of a battle begins. See <see cref="MapIntroCamera"/>.</summary>
public sealed class MapFxPlayer : Component
{
    public SceneObject? intro_camera_fx;
    public Transform? blueMapRootTM;
    public Transform? redMapRootTM;
    public ExcludeEvents[] excludeEvents = [];

    public enum Events
    {
        StartIntro = 1,
    }

    public void OnEvent(Events e)
    {
        int levelId = MainSystem.GameMain.GameLevel_?.levelId ?? -1;
        foreach (ExcludeEvents exclude in excludeEvents)
        {
            if (exclude.event_ != e)
                continue;
            if (Array.IndexOf(exclude.excludeLevelIds, levelId) >= 0 || !UserData.IsAllowVisible((int)exclude.allowQuality))
                return;
        }
        if (e != Events.StartIntro || !intro_camera_fx.IsAlive() || FindIntroCameraTM() is not { } camera)
            return;
        // Show a copy. It is destroyed together with the map of this battle, but the next battle in this scene needs the original again.
        SceneObject shown = Engine.Copy(intro_camera_fx, camera);
        ResetTransfrom(shown.Transform);
        shown.SetActive(true);
    }

    public Transform? FindIntroCameraTM() => FindMapRoot(MainSystem.GameMain.UserManager_.MyTeam)?.Obj.Below<SceneCamera>(true)?.Transform;

    public Transform? FindMapRoot(enumTeam team) =>
        team switch
        {
            enumTeam.Red => redMapRootTM.OrNone(),
            enumTeam.Blue => blueMapRootTM.OrNone(),
            _ => null,
        };

    public static void ResetTransfrom(Transform tm)
    {
        tm.LocalPosition = Vec3.Zero;
        tm.LocalScale = Vec3.One;
        tm.LocalRotation = Quat.Identity;
    }

    protected override void HookCreated() => intro_camera_fx.Show(false);

    [Authored]
    public sealed class ExcludeEvents
    {
        public Events event_;
        public int[] excludeLevelIds = [];
        public enumQuality allowQuality = enumQuality.Low;
    }
}
