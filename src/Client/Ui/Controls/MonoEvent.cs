/*
 * Forwards each press, drag or click to the one callback property that matches it, and drops the
 * touch if that is null.
 */
namespace RuneClash.Ui;

/// <summary>Passes the touches on its object to callbacks.</summary>
public class MonoEvent : Component, IOnPress, IOnDrag, IOnClick
{
    /// <summary>
    /// A plain assignment replaces the previous callback, so a second owner would silence the
    /// first.
    /// </summary>
    public Action<bool>? onPress { get; set; }

    public Action<Vec2>? onDrag { get; set; }

    public Action? onClick { get; set; }

    [TrellisEventHandler]
    public void SetActive() => Obj.SetActive(true);

    [TrellisEventHandler]
    public void SetInActive() => Obj.SetActive(false);

    public void OnPress(bool pressed) => onPress?.Invoke(pressed);

    public void OnDrag(Vec2 delta) => onDrag?.Invoke(delta);

    public void OnClick() => onClick?.Invoke();
}
