namespace RuneClash.Lobby;

/// <summary>A small menu that opens where the player has clicked. A click outside closes it.</summary>
public abstract class TouchMenu : GUIWindowBase
{
    public UISprite? Spr_BG;

    public override void onShow(object?[] param)
    {
        base.onShow(param);
        _owner?.SetOverrideOnClickUI(_ => CloseWindow(true));
    }

    /// <param name="place">The wanted position. The menu is moved if it would not fit on the screen there.</param>
    protected void PutAt(Vec3 place)
    {
        if (!Spr_BG.IsAlive())
            return;
        Vec2 free = (MainSystem.GetUIStrechSize() - new Vec2(Spr_BG.width, Spr_BG.height)) / 2;
        Transform.LocalPosition = new(float.Clamp(place.X, -free.X, free.X), float.Clamp(place.Y, -free.Y, free.Y), 0);
    }

    protected override void Follow(bool isOn)
    {
        if (isOn)
            Display.Resized += StayOnScreen;
        else
            Display.Resized -= StayOnScreen;
    }

    private void StayOnScreen() => PutAt(Transform.LocalPosition);
}
