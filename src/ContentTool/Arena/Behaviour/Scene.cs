namespace RuneClash.ContentTool.Arena.Behaviour;

/// <summary>A small battle that is always the same.</summary>
/// <param name="Cards">The cards that the scene is about. <c>--card</c> finds it by each of them.</param>
/// <param name="Details">Tells scenes with the same kind and cards apart, for example by the enemies and the side.</param>
/// <param name="Play">Plays the scene from its first to its last frame.</param>
internal sealed record Scene(SceneKind Kind, int[] Cards, string Details, SceneSetup Setup, Action<SceneStage> Play)
{
    /// <summary>The name by which <c>--trace</c> finds the scene, for example <c>fights/2101/five/red/x2/level10</c>.</summary>
    public string Name { get; } = $"{Kind.ToString().ToLowerInvariant()}/{string.Join('+', Cards)}/{Details}";

    /// <param name="onFrame">Called after each frame.</param>
    public List<Oddity> Watch(Action<SceneStage>? onFrame = null)
    {
        using SceneStage stage = new(Setup, onFrame);
        Play(stage);
        return [.. stage.Reported, .. BehaviourJudge.Judge(stage.Tracks)];
    }
}
