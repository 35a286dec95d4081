namespace RuneClash.ContentTool.Sounds;

/// <summary>
/// The sine and cosine of an angle that grows with each sample. Each value is calculated from the one before, which is fast.
/// </summary>
internal struct Rotation
{
    private readonly double turnSin;
    private readonly double turnCos;

    /// <param name="fade">Factor on the level for each sample.</param>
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
