namespace RuneClash.ContentTool.Sounds;

/// <summary>A sine and cosine that run on from sample to sample, without asking for either again.</summary>
internal struct Rotation
{
    private readonly double turnSin;
    private readonly double turnCos;

    /// <param name="fade">Factor on the level with each sample.</param>
    public Rotation(double hertz, double level, double fade = 1)
    {
        (turnSin, turnCos) = PortableMath.SinCos(2 * Math.PI * hertz / Strip.Rate);
        turnSin *= fade;
        turnCos *= fade;
        Cos = level;
    }

    public double Sin { get; private set; }

    public double Cos { get; private set; }

    public void Advance() => (Cos, Sin) = (Cos * turnCos - Sin * turnSin, Cos * turnSin + Sin * turnCos);
}
