namespace RuneClash.Battle;

/// <summary>Lies over the whole field, behind the cards: what happens there is told to both hands.</summary>
public sealed class DragCardPanel : Component, IOnPress, IOnDrag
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

    public void OnDrag(Vec2 delta)
    {
        BottomCardMgr?.OnDrag(delta);
        TopCardMgr?.OnDrag(delta);
    }
}
