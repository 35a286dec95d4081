/*
 * Fills the battle scene with copies of map halves, block tiles and one board, and keeps
 * references to them for later removal. LoadMap puts a half under the root of its team, hands it
 * to the in-game UI and lets SetMapInfo prepare the parts that depend on the team. Halves and
 * blocks are kept in two lists, so either can be cleared alone; Clear empties both but leaves the
 * board, which only SetPlane replaces. GAME_LEVEL is null until OnInit has supplied the GameMain.
 */
namespace RuneClash.Battle;

/// <summary>Loads the parts of the battle's map, and removes them.</summary>
public sealed class GameLevelManager : Component
{
    private static GameLevelManager? instance;

    public Transform? RedMapRoot;
    public Transform? BlueMapRoot;
    public Transform? PlaneParent;

    private readonly List<SceneObject> blockObject = [];
    private readonly List<SceneObject> mapObjList = [];
    private GameMain? gameMain_;
    private SceneObject? planeObj;

    /// <summary>null outside the battle scene.</summary>
    public static GameLevelManager? Instance => instance.OrNone();

    public GameLevel? GAME_LEVEL => gameMain_?.GameLevel_;

    public GamePlane? PlaneComponent { get; private set; }

    public void OnInit(GameMain gameMain) => gameMain_ = gameMain;

    /// <summary>
    /// A path without a resource is accepted silently: nothing is copied, and the UI keeps the half
    /// it had.
    /// </summary>
    public void LoadMap(string path, bool isBlueTeam)
    {
        if (K.ResourceManager.Load<SceneObject>(path, allowNotFound: true) is not { } template)
            return;
        SceneObject half = Engine.Copy(template, isBlueTeam ? BlueMapRoot.OrNone() : RedMapRoot.OrNone());
        if (SceneGame.Instance?.inGameUI is { } screen)
        {
            if (isBlueTeam)
                screen.blueMapObj = half;
            else
                screen.redMapObj = half;
        }
        SetMapInfo(half, isBlueTeam ? enumTeam.Blue : enumTeam.Red);
        // The half takes its place, direction and size from its root alone, so whatever the
        // template had stored is overwritten.
        half.Transform.LocalPosition = Vec3.Zero;
        half.Transform.LocalRotation = Quat.Identity;
        half.Transform.LocalScale = Vec3.One;
        mapObjList.Add(half);
    }

    public void SetMapInfo(SceneObject half, enumTeam team)
    {
        half.Below<EachTeamMapObject>(true)?.ApplyTeam(team);
        if (half.Below<MapIntroCamera>(true) is not { } camera)
            return;
        camera.SetTeam(team);
        // IntroReady runs only for the half of the bottom team, so loading both halves prepares
        // one intro camera, not two.
        if (team == MainSystem.GameMain.UserManager_.BottomTeam)
            camera.IntroReady();
    }

    public void SetPlane(string name)
    {
        // The old board goes before the new one is looked up. If the name isn't found, there is no
        // board afterwards and PlaneComponent stays null.
        Engine.DestroyNow(planeObj);
        planeObj = null;
        PlaneComponent = null;
        if (K.ResourceManager.Load<SceneObject>(K.Resources.GetBaseMapCache(name)) is not { } template)
            return;
        planeObj = Engine.Copy(template, PlaneParent.OrNone());
        planeObj.Transform.LocalPosition = Vec3.Zero;
        planeObj.Transform.LocalScale = Vec3.One;
        PlaneComponent = planeObj.Below<GamePlane>(true);
    }

    /// <summary>
    /// Without a board, endAction is dropped and does not run, so a caller can't rely on it to
    /// continue.
    /// </summary>
    public void PlanePlay(GamePlane.enumPlaneState state, Action? endAction) => PlaneComponent.OrNone()?.PlayAni(state, endAction);

    public void CreateBlockTile(enumTeam team, PathNodePreference_BlockTile blockTile, K.Vector3 position)
    {
        // An empty path means that there is nothing to show and isn't reported, unlike a path that
        // can't be loaded.
        if (string.IsNullOrEmpty(blockTile.objectPath))
            return;
        if (K.ResourceManager.Load<SceneObject>(blockTile.objectPath, allowNotFound: true) is not { } template)
        {
            Debug.LogErrorFormat("Not Exist BlockObject Path : {0}", blockTile.objectPath);
            return;
        }
        Transform? parent = team switch
        {
            enumTeam.Red => RedMapRoot.OrNone(),
            enumTeam.Blue => BlueMapRoot.OrNone(),
            _ => null,
        };
        SceneObject block = Engine.Copy(template, parent);
        blockObject.Add(block);
        // The position is set in world space after the block got its parent, so an offset of the
        // root doesn't shift it. Scale and rotation are local and therefore follow the root.
        block.Transform.Position = position.ToVector3_Gantry();
        block.Transform.LocalScale = Vec3.One;
        block.Transform.LocalRotation = Quat.Identity;
    }

    public void Clear()
    {
        BlockClear();
        MapClear();
    }

    public void BlockClear() => Clear(blockObject);

    public void MapClear() => Clear(mapObjList);

    public void LoadDone() { }

    /// <summary>
    /// The first living instance stays; a later one doesn't replace it.
    /// </summary>
    protected override void HookCreated() => instance = instance.OrNone() ?? this;

    protected override void HookDestroyed()
    {
        // The null case also covers a missing gameMain_, so the level is reset only if OnInit was
        // called and the mode isn't Max.
        if (gameMain_?.PlayMode_ is not (null or enumPlayMode.Max))
            GAME_LEVEL?.Reset();
        if (instance == this)
            instance = null;
    }

    private static void Clear(List<SceneObject> objects)
    {
        foreach (SceneObject obj in objects)
            Engine.Destroy(obj);
        objects.Clear();
    }
}
