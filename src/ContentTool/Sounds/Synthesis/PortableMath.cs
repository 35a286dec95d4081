namespace RuneClash.ContentTool.Sounds;

/// <summary>
/// Mathematical functions with the same results on all machines, so that the same description of a sound always becomes the same sound
/// file. The last digit of the system's own functions differs between machines.
/// </summary>
internal static class PortableMath
{
    private const double Ln2 = 0.693147180559945309;
    private const double QuarterTurn = Math.PI / 2;

    /// <summary>The difference between π / 2 and the double nearest to it.</summary>
    private const double QuarterTurnRest = 6.123233995736766e-17;

    public static double Exp2(double x)
    {
        double whole = Math.Round(x);
        double rest = (x - whole) * Ln2;
        double sum = 1;
        for (int i = 14; i > 0; i--)
            sum = 1 + sum * rest / i;
        return Math.ScaleB(sum, (int)whole);
    }

    public static double Exp(double x) => Exp2(x / Ln2);

    public static double Pow(double value, double exponent) => Exp2(Log2(value) * exponent);

    public static double Tanh(double x) => 1 - 2 / (Exp(2 * x) + 1);

    public static double Tan(double x)
    {
        (double sin, double cos) = SinCos(x);
        return sin / cos;
    }

    public static double Cos(double x) => SinCos(x).Cos;

    public static (double Sin, double Cos) SinCos(double x)
    {
        double turns = Math.Round(x / QuarterTurn);
        x = x - turns * QuarterTurn - turns * QuarterTurnRest;
        double square = x * x;
        double sin = 1;
        double cos = 1;
        for (int i = 18; i > 0; i -= 2)
        {
            sin = 1 - sin * square / (i * (i + 1));
            cos = 1 - cos * square / (i * (i - 1));
        }
        sin *= x;
        return ((long)turns & 3) switch
        {
            0 => (sin, cos),
            1 => (cos, -sin),
            2 => (-sin, -cos),
            _ => (-cos, sin),
        };
    }

    /// <summary>The logarithm to base 2 of a value above 0.</summary>
    public static double Log2(double value)
    {
        int whole = Math.ILogB(value);
        double part = Math.ScaleB(value, -whole);
        double ratio = (part - 1) / (part + 1);
        double square = ratio * ratio;
        double sum = 0;
        for (int i = 39; i > 0; i -= 2)
            sum = sum * square + 1.0 / i;
        return whole + 2 * ratio * sum / Ln2;
    }
}
