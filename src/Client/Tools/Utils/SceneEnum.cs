namespace RuneClash.App;

/// <summary>A scene of the game. Each scene has only one instance here, so they can be compared by reference.</summary>
public sealed class SceneEnum
{
    public static readonly SceneEnum Main = new("main", true);
    public static readonly SceneEnum Logo = new("logo", true);
    public static readonly SceneEnum Title = new("title", true);
    public static readonly SceneEnum Lobby = new("lobby", false);
    public static readonly SceneEnum GamePvp = new("game", true);
    public static readonly SceneEnum BTPreviewSimulator = new("BTPreviewSimulator", false);
    public static readonly SceneEnum aiml_viewer = new("ai_ml_viewer", false);
    public static readonly SceneEnum ARMode = new("ARMode", false);

    public static readonly SceneEnum[] All = [Main, Logo, Title, Lobby, GamePvp, BTPreviewSimulator, aiml_viewer, ARMode];

    public SceneEnum(string name, bool isInBuild)
    {
        Name = name;
        Scene = "_Scenes/" + name;
        IsInBuild = isInBuild;
    }

    /// <summary>Path of the scene's layout. There is no layout for <c>aiml_viewer</c> and <c>ARMode</c>.</summary>
    public string Scene { get; }

    public string Name { get; }

    /// <summary>
    /// Whether <c>QuilletUIHelper.GetSceneList</c> tells test programs the name of this scene. Nothing else uses this value.
    /// </summary>
    public bool IsInBuild { get; }

    public static bool IsGameScene(SceneEnum? scene) => scene == GamePvp;

    public static bool IsLobbyScene(SceneEnum? scene) => scene == Lobby;

    public static bool IsUseTopbarScene(SceneEnum? scene) => scene == Lobby;

    public static SceneEnum? FindSceneEnum(Scene? scene) => Array.Find(All, known => known.Name == scene?.Name);

    public override string ToString() => Scene;
}
