namespace K.Utils;

/// <summary>Adds listeners for touches anywhere in the interface. Tooltips and menus use it to close with the next touch.</summary>
public static class TrellisExtensions
{
    /// <param name="_addDragStart">Whether to listen to the start of drags too.</param>
    public static void AddClickDelegate(Action<SceneObject?> act, bool _addDragStart = false)
    {
        UICamera.onClick.Add(act);
        if (_addDragStart)
            UICamera.onDragStart.Add(act);
    }

    /// <param name="ignoreAfterTouch">
    /// Whether to cancel the current touch, so that the pressed object doesn't get the click. A drag that has already begun goes on. Touches
    /// on windows that are always in front, such as messages, are not cancelled.
    /// </param>
    public static void RemoveClickDelegate(Action<SceneObject?> act, bool ignoreAfterTouch = false, bool _removeDragStart = false)
    {
        UICamera.onClick.Remove(act);
        if (_removeDragStart)
            UICamera.onDragStart.Remove(act);
        if (ignoreAfterTouch)
            CancelClick();
    }

    public static void ClearClickDelegate()
    {
        UICamera.onClick.Clear();
        UICamera.onDragStart.Clear();
        UICamera.onScroll.Clear();
    }

    public static void AddPressDelegate(Action<SceneObject?, bool> act) => UICamera.onPress.Add(act);

    /// <inheritdoc cref="RemoveClickDelegate"/>
    public static void RemovePressDelegate(Action<SceneObject?, bool> act, bool ignoreAfterTouch = false)
    {
        UICamera.onPress.Remove(act);
        if (ignoreAfterTouch)
            CancelClick();
    }

    public static void ClearPressDelegate() => UICamera.onPress.Clear();

    private static void CancelClick()
    {
        // A message can appear by itself while a tooltip or menu is open. Then the click was meant for the message.
        if (UICamera.activeTouch is { clicks: true } touch && touch.pressed.OrNone()?.Above<GUIWindow>() is not { m_CustomDepth: > 0 })
            touch.pressed = null;
    }
}
