using Gantry;

namespace RuneClash.Battle;

/// <summary>On a map's figure: trees, rim and candle stand the same way to both players, so that they hide nobody's units.</summary>
public sealed class BoardOfViewer : Component
{
    protected override void HookEnabled()
    {
        if (Transform.Find("board") is { } board)
            board.LocalEuler = new Vec3(0, SceneGame.Instance?.isReverseMap == true ? 180 : 0, 0);
    }
}
