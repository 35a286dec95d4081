using Gantry.Drawing;

namespace Gantry;

/// <summary>How files become things that can be drawn, and what is shown when one is missing or damaged.</summary>
internal static class DrawnAssets
{
    public static void Register()
    {
        Assets.AddReader(".model", ModelLoader.Read);
        Assets.AddReader(".effect", Effect.Read);
        Assets.AddReader(".png", Texture.Decode);
        Assets.AddReader(".webp", Texture.Decode);
        Assets.AddReader(".json", MaterialReader.Read);
        Assets.SetStandIn(ModelLoader.MakeStandIn);
        Assets.SetStandIn(Texture.MakeStandIn);
        Assets.SetStandIn(Effect.MakeStandIn);
    }
}
