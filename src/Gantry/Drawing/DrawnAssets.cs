using Gantry.Drawing;

namespace Gantry;

/// <summary>
/// Registers the readers for models, effects, pictures and materials. Also registers what is shown in place of a missing or damaged model,
/// effect or picture.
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
