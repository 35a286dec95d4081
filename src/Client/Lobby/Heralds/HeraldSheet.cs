namespace RuneClash.Lobby;

/// <summary>What a Herald can do, for who hasn't led with him yet: his skill in words, and his first few figures.</summary>
public sealed class HeraldSheet : Component
{
    public UILabel? skillName;
    public UILabel? skillDesc;
    public StatusSlot? template;
    public Grid? grid;
    public int most = 4;

    private Rows<StatusSlot>? rows;

    /// <summary>As it is named and told at every level: of the first.</summary>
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
