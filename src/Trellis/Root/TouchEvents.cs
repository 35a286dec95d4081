namespace Trellis;

/// <summary>
/// Components implement the interfaces in this file to get the touch events of their object. <see cref="IOnPress"/> gets true for a press
/// and false for a release. Each press is followed by one release, unless the object is inactive by then.
/// </summary>
public interface IOnPress
{
    void OnPress(bool pressed);
}

public interface IOnClick
{
    void OnClick();
}

/// <summary>Tells an object that it has become <see cref="UICamera.selected"/>, or that it no longer is.</summary>
public interface IOnSelect
{
    void OnSelect(bool selected);
}

/// <summary>The player has pressed this object and begins to drag it.</summary>
public interface IOnDragStart
{
    void OnDragStart();
}

/// <summary>Gets the movement of this frame in pixels. The first call of a drag gets the whole movement since the press.</summary>
public interface IOnDrag
{
    void OnDrag(Vec2 delta);
}

/// <summary>The pointer comes to this object during a drag. Gets the dragged object.</summary>
public interface IOnDragOver
{
    void OnDragOver(Gantry.SceneObject? dragged);
}

/// <summary>The pointer leaves this object during a drag, or the drag ends here. Gets the dragged object.</summary>
public interface IOnDragOut
{
    void OnDragOut(Gantry.SceneObject? dragged);
}

public interface IOnDragEnd
{
    void OnDragEnd();
}

/// <summary>Gets the steps of the mouse wheel. Positive = away from the player.</summary>
public interface IOnScroll
{
    void OnScroll(float steps);
}

/// <summary>
/// The pointer comes to this object or leaves it, without a drag. The same event is sent when the player comes to the object or leaves it
/// by keyboard.
/// </summary>
public interface IOnOver
{
    void OnOver(bool isOver);
}
