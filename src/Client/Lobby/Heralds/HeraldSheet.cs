namespace RuneClash.Lobby;

/// <summary>The skill and the first few values of a Herald, for players who don't know him yet.</summary>
public sealed class HeraldSheet : Component
{
    public UILabel? skillName;
    public UILabel? skillDesc;
    public StatusSlot? template;
    public Grid? grid;
    public int most = 4;

    private Rows<StatusSlot>? rows;

    /// <summary>The skill at level 1. Its name and its description are the same at all levels.</summary>
    public static SkillProperty? SkillOf(int herald) =>
        OutGameCardDatas.Make(herald, CardDataState.Own, 0, 1).UnitProp is { } unit
            ? DB.Instance.FindSkillProperty(unit.HR_SKILL_ID > 0 ? unit.HR_SKILL_ID : unit.INSTANT_HR_SKILL_ID)
            : null;

    public void Show(int herald)
    {
        if (SkillOf(herald) is { } skill)
        {
            skillName.Say($"HERALD_SKILL_{skill.SKILL_ID}");
            skillDesc.Say($"HERALD_SKILL_DESC_{skill.SKILL_ID}");
        }
        int level = MainSystem.userData.GetHeraldLevel();
        rows ??= new(template, grid);
        rows.Show(
            [.. (DB.Instance.FindSlotLayoutProperty(herald)?.SlotInfoList ?? []).OfType<SlotInfoProperty>().Take(most)],
            (slot, info, _) => slot.SetData(info, level, level, false, false)
        );
    }
}
