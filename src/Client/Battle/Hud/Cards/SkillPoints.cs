namespace RuneClash.Battle;

/// <summary>Shows how often the Herald can still use his skill.</summary>
public sealed class SkillPoints : Component
{
    private const string On = "skill_point";
    private const string Off = "skill_point_off";

    public GameHeraldCard? card;
    public UISprite?[] points = [];

    private int shown = -1;

    protected override void HookFrame()
    {
        // -2 hides the points while the card is hidden. It differs from the initial -1, so that the first frame does so, too.
        int left = card is { Obj.OwnActive: true, user: { } owner } ? owner.SkillPoint : -2;
        if (left == shown)
            return;
        shown = left;
        for (int i = 0; i < points.Length; i++)
        {
            if (points[i].OrNone() is not { } point)
                continue;
            point.Obj.SetActive(left >= 0);
            point.spriteName = i < left ? On : Off;
        }
    }
}
