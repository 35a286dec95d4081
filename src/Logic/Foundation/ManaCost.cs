namespace K.Utils;

/// <summary>Limits mana costs to the range from 0 to 10. No mana gauge is larger.</summary>
public static class ManaCost
{
    public const int Max = 10;

    public static int ClampCost(int cost) => System.Math.Clamp(cost, 0, Max);

    public static float ClampCost(float cost) => System.Math.Clamp(cost, 0f, Max);
}
