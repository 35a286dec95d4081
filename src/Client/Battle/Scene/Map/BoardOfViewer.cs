namespace RuneClash.Battle;

/// <summary>What stands below "board" stands the same way to both players: trees, rim and candle hide nobody's units.</summary>
public sealed class BoardOfViewer : Component
{
    protected override void HookCreated() =>
        Transform.Find("board")?.LocalEuler = new Vec3(0, SceneGame.Instance?.isReverseMap == true ? 180 : 0, 0);
}
