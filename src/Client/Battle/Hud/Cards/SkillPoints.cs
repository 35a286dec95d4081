namespace RuneClash.Battle;

/// <summary>Shows how often the Herald can still use his skill.</summary>
public sealed class SkillPoints : Component
{
    private const string On = "skill_point";
    private const string Off = "skill_point_off";
    private const int Hidden = -1;

    public GameHeraldCard? card;
    public UISprite?[] points = [];

    /// <summary>
    /// The number of points shown, or <see cref="Hidden"/>. It begins with another value, so that the first frame sets the points.
    /// </summary>
    private int shown = int.MinValue;

    protected override void HookFrame()
    {
        int left = card is { Obj.OwnActive: true, user: { } owner } ? owner.SkillPoint : Hidden;
        if (left == shown)
            return;
        shown = left;
        for (int i = 0; i < points.Length; i++)
        {
            if (points[i].OrNone() is not { } point)
                continue;
            point.Obj.SetActive(left != Hidden);
            point.spriteName = i < left ? On : Off;
        }
    }
}
