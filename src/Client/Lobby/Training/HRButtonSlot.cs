/*
 * Shows a Herald's portrait and name, and reports a click by slot index, not by Herald id. SetInfo
 * supplies the callback, and the owner calls SetSelect to show which button is chosen.
 */
namespace RuneClash.Lobby;

/// <summary>Button for one of several Heralds.</summary>
public class HRButtonSlot : Component
{
    public UISprite? Spr_ActiveIcon;
    public UISprite? Spr_DisActiveIcon;
    public UILabel? Label_HrName;
    public SceneObject? Obj_Select;
    public Toggle? ToggleSelect;

    private Action<int>? onSelect;

    public int m_HrId { get; private set; }

    public int m_HrSkinId { get; private set; }

    public int m_SlotIndex { get; private set; }

    public void SetInfo(int hrId, int hrSkinId, int slotIndex, Action<int>? onClick)
    {
        (m_HrId, m_HrSkinId, m_SlotIndex) = (hrId, hrSkinId, slotIndex);
        ToggleSelect.OrNone()?.Set(false, true);
        // Without a portrait, the ids and index are already new, but the icons, name, active state
        // and callback keep their former values.
        if (DB_OutGame.Instance.FindCardPortrait(hrId, hrSkinId) is not { } portrait)
            return;
        foreach (UISprite? icon in (UISprite?[])[Spr_ActiveIcon, Spr_DisActiveIcon])
        {
            if (!icon.IsAlive())
                continue;
            icon.atlas = MainSystem.AtlasManager.GetAtlas(portrait.TRAINING_ATLAS);
            icon.spriteName = portrait.TRAINING_SPRITE;
        }
        Label_HrName.Write(DB.Instance.FindCardProperty(hrId)?.GetCARD_NAME() ?? "");
        Obj.SetActive(true);
        onSelect = onClick;
    }

    public void SetSelect(bool on)
    {
        Obj_Select.Show(on);
        ToggleSelect.OrNone()?.Set(on, false);
        Spr_ActiveIcon.Show(on);
    }

    /// <summary>Removes the selection, but shows the same icon as if the button were selected.</summary>
    public void SetNoSelect()
    {
        // SetSelect(false) also hides the active icon, so the icon has to be shown after this
        // call.
        SetSelect(false);
        Spr_ActiveIcon.Show(true);
    }

    public void SetEmpty() => Obj.SetActive(false);

    [TrellisEventHandler]
    public void OnSelectHr()
    {
        // The click is dropped while the toggle is off or if there is no toggle.
        if (ToggleSelect is { value: true })
            onSelect?.Invoke(m_SlotIndex);
    }
}
