using K.Template;

namespace RuneClash.Battle;

/// <summary>Resources that the units of a battle share.</summary>
public sealed class GameCommonResource : Singleton<GameCommonResource>
{
    private const string RampGray = "game/rampdiffuse_gray";

    private Texture? rampGrayTexture;

    /// <summary>Ramp texture that turns a unit grey.</summary>
    public Texture? RampGrayTexture => rampGrayTexture.OrNone() ?? (rampGrayTexture = Assets.Load<Texture>(RampGray));

    public void Clear() => rampGrayTexture = null;
}
