namespace RuneClash.Lobby;

/// <summary>One difficulty of several to choose from.</summary>
public class DiffButtonSlot : Component
{
    public SceneObject? Obj_ActiveImage, Obj_Select;
    public enumDifficulty m_Difficulty = enumDifficulty.None;
    public int m_SlotIndex;

    private Action<enumDifficulty>? onSelect;

    public void SetInfo(Action<enumDifficulty>? act)
    {
        Obj.SetActive(true);
        onSelect = act;
    }

    [TrellisEventHandler]
    public void OnSelectLevel() => onSelect?.Invoke(m_Difficulty);

    public void SetSelect(bool isSelect)
    {
        Obj_Select.OrNone()?.SetActive(isSelect);
        Obj_ActiveImage.OrNone()?.SetActive(isSelect);
    }

    public void SetNoSelect()
    {
        Obj_Select.OrNone()?.SetActive(false);
        Obj_ActiveImage.OrNone()?.SetActive(true);
    }

    public void SetEmpty() => Obj.SetActive(false);
}
