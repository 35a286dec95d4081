using Gantry;

namespace RuneClash.Battle;

/// <summary>On a map's figure: trees, rim and candle stand the same way to both players, so that they hide nobody's units.</summary>
public sealed class BoardOfViewer : Component
{
    private static readonly Vec3 Wick = new(-17.6f, -1.1f, -5.5f);

    protected override void HookCreated()
    {
        if (Transform.Find("board") is not { } board)
            return;
        Stage.ShowEffect("effects/lamp-red", Wick, 4.3f)?.Transform.SetParent(board, keepPlace: false);
        board.LocalEuler = new Vec3(0, SceneGame.Instance?.isReverseMap == true ? 180 : 0, 0);
    }
}
