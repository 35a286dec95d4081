/*
 * Looks up the row of an emoticon id, shows it in the slot, and on a click hands that row to the
 * panel that last filled the slot.
 */
namespace RuneClash.Battle;

/// <summary>A button that sends one emoticon.</summary>
public sealed class GUIEmoticonSimpleSlot : Component
{
    public SceneObject? Obj_CreatePos;
    public UISprite? Spr_Icon;

    private readonly ShownEmoticon shown = new();
    private GUIEmoticonQuickSlotBase? panel;

    public EmoticonProperty? EmoticonData { get; private set; }

    public void SetIcon(int emotionId, GUIEmoticonQuickSlotBase parent)
    {
        panel = parent;
        EmoticonData = DB.Instance.FindEmoticonProperty(emotionId);
        // An id without a row hides the slot, and the null row then makes ClickEmoticon do
        // nothing.
        Obj.SetActive(EmoticonData != null);
        if (EmoticonData != null)
            shown.Show(EmoticonData, Obj_CreatePos, Spr_Icon);
    }

    [TrellisEventHandler]
    public void ClickEmoticon()
    {
        if (EmoticonData is { } row)
            panel.OrNone()?.Say(row);
    }

    protected override void HookDestroyed() => shown.Clear();
}
