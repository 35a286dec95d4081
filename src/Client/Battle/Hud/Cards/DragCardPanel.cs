namespace RuneClash.Battle;

/// <summary>
/// Receives the touches on the board, outside of the cards, and passes them on to the <see cref="GameCardManager"/> of each player.
/// </summary>
public sealed class DragCardPanel : Component, IOnPress, IOnDrag, IOnScroll
{
    public GameCardManager? bottomCardMgr;
    public GameCardManager? topCardMgr;

    public GameCardManager? BottomCardMgr => bottomCardMgr.OrNone() ?? (bottomCardMgr = SceneGame.Instance?.bottomCardMgr);

    public GameCardManager? TopCardMgr => topCardMgr.OrNone() ?? (topCardMgr = SceneGame.Instance?.topCardMgr);

    public void OnPress(bool pressed)
    {
        BottomCardMgr?.OnPress(pressed);
        TopCardMgr?.OnPress(pressed);
    }

    /// <summary>The mouse wheel zooms the camera in or out.</summary>
    public void OnScroll(float steps) => SceneGame.Instance?.inGameUI.OrNone()?.zoomBtn.OrNone()?.Turn(steps > 0);

    public void OnDrag(Vec2 delta)
    {
        BottomCardMgr?.OnDrag(delta);
        TopCardMgr?.OnDrag(delta);
    }
}
