namespace Trellis;

/// <summary>true at the press, false at the release: each press has exactly one release.</summary>
public interface IOnPress
{
    void OnPress(bool pressed);
}

public interface IOnClick
{
    void OnClick();
}

public interface IOnSelect
{
    void OnSelect(bool selected);
}

public interface IOnDragStart
{
    void OnDragStart();
}

/// <summary>Gets the movement of this frame in pixels.</summary>
public interface IOnDrag
{
    void OnDrag(Vec2 delta);
}

/// <summary>Gets what is dragged over this object.</summary>
public interface IOnDragOver
{
    void OnDragOver(Gantry.SceneObject? dragged);
}

public interface IOnDragOut
{
    void OnDragOut(Gantry.SceneObject? dragged);
}

public interface IOnDragEnd
{
    void OnDragEnd();
}

/// <summary>Steps of the wheel, away from the player positive.</summary>
public interface IOnScroll
{
    void OnScroll(float steps);
}

/// <summary>The pointer came or went without being pressed.</summary>
public interface IOnOver
{
    void OnOver(bool isOver);
}
