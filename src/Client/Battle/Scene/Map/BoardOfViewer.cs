namespace RuneClash.Battle;

/// <summary>
/// Turns the object "board" towards the viewer. It looks the same to both players, so its trees, rim and candle never hide units.
/// </summary>
public sealed class BoardOfViewer : Component
{
    protected override void HookCreated() =>
        Transform.Find("board")?.LocalEuler = new Vec3(0, SceneGame.Instance?.isReverseMap == true ? 180 : 0, 0);
}
