namespace Gantry;

/// <summary>All clocks count seconds. Long spans stay exact because the sums are double.</summary>
public static class Clock
{
    /// <summary>Added per rendered frame by effects that count frames.</summary>
    public const float FixedStep = 0.02f;

    public static int Frame => 0;

    /// <summary>Scaled length of this frame.</summary>
    public static float Delta => 0;

    /// <summary>Scaled game time at the start of this frame.</summary>
    public static double Now => 0;
    public static float UnscaledDelta => 0;
    public static double UnscaledNow => 0;

    /// <summary>Real time since the start, live at each read.</summary>
    public static double Real => 0;

    /// <summary>Speed of scaled time; a new value counts from the next frame.</summary>
    public static float Scale { get; set; } = 1;
}
