using Gantry.Drawing;

namespace Gantry;

/// <summary>
/// Registers the readers for models, effects, pictures and materials, and the stand-ins that are shown when such a file is missing or
/// damaged.
/// </summary>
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
