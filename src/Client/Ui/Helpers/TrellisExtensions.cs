namespace K.Utils;

/// <summary>Hears touches anywhere in the interface: for tooltips and menus that close at the next one.</summary>
public static class TrellisExtensions
{
    /// <param name="_addDragStart">Hears beginning drags too.</param>
    public static void AddClickDelegate(Action<SceneObject?> act, bool _addDragStart = false)
    {
        UICamera.onClick.Add(act);
        if (_addDragStart)
            UICamera.onDragStart.Add(act);
    }

    /// <param name="ignoreAfterTouch">The touch under way clicks nothing. What it draws goes on.</param>
    public static void RemoveClickDelegate(Action<SceneObject?> act, bool ignoreAfterTouch = false, bool _removeDragStart = false)
    {
        UICamera.onClick.Remove(act);
        if (_removeDragStart)
            UICamera.onDragStart.Remove(act);
        if (ignoreAfterTouch)
            LetGo();
    }

    public static void ClearClickDelegate()
    {
        UICamera.onClick.Clear();
        UICamera.onDragStart.Clear();
    }

    public static void AddPressDelegate(Action<SceneObject?, bool> act) => UICamera.onPress.Add(act);

    /// <inheritdoc cref="RemoveClickDelegate"/>
    public static void RemovePressDelegate(Action<SceneObject?, bool> act, bool ignoreAfterTouch = false)
    {
        UICamera.onPress.Remove(act);
        if (ignoreAfterTouch)
            LetGo();
    }

    public static void ClearPressDelegate() => UICamera.onPress.Clear();

    private static void LetGo()
    {
        if (UICamera.activeTouch is { clicks: true } touch)
            touch.pressed = null;
    }
}
