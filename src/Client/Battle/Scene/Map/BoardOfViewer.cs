namespace RuneClash.Battle;

/// <summary>
/// Turns the object "board" towards the viewer. Both players see its trees, rim and candle at the same places on the screen, where they
/// never hide units.
/// </summary>
public sealed class BoardOfViewer : Component
{
    protected override void HookCreated() =>
        Transform.Find("board")?.LocalEuler = new Vec3(0, SceneGame.Instance?.isReverseMap == true ? 180 : 0, 0);
}
