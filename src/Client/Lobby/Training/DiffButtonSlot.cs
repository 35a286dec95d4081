/*
 * The owner passes a callback through SetInfo. A click only hands it m_Difficulty, so the owner
 * must call SetSelect to move the highlight.
 */
namespace RuneClash.Lobby;

/// <summary>Button for one of several difficulties.</summary>
public class DiffButtonSlot : Component
{
    public SceneObject? Obj_ActiveImage;
    public SceneObject? Obj_Select;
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
        Obj_Select.Show(isSelect);
        Obj_ActiveImage.Show(isSelect);
    }

    /// <summary>
    /// Keeps the active image without the selection mark, whereas SetSelect(false) hides both.
    /// </summary>
    public void SetNoSelect()
    {
        Obj_Select.Show(false);
        Obj_ActiveImage.Show(true);
    }

    public void SetEmpty() => Obj.SetActive(false);
}
