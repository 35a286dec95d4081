namespace RuneClash.Tutorial;

/// <summary>In lessons, shows highlights, a finger, a text, or a character who speaks. This window ignores touches.</summary>
public sealed class PopupTutorial : GUIWindowBase
{
    public SceneObject? _highlight;
    public SceneObject? _finger;
    public SceneObject? _fingerTab;
    public SceneObject? _tutorialText;
    public SceneObject? _dialogueObj;

    /// <summary>Template of one highlight.</summary>
    public Blueprint? _highlightSlot;

    /// <summary>The finger that shows how to drag.</summary>
    public PositionTween? _fingerDragTween;

    /// <summary>
    /// Four text boxes. They differ in the corner that is placed where the lesson wants the text: top right, bottom right, top left, bottom
    /// left.
    /// </summary>
    public TutorialTextSlot?[] _tutorialTextArr = [];
    public TutorialDialogue? _dialogue;

    /// <summary>Components that a script can remove from a highlighted object, by their names. It can't remove any others.</summary>
    private static readonly Dictionary<string, Func<SceneObject, Component?>> Removable = new()
    {
        ["Tweener"] = static part => part.Below<Tweener>(true),
        ["ClipPlayer"] = static part => part.Below<ClipPlayer>(true),
        ["Entrance"] = static part => part.Below<Entrance>(true),
    };

    private const float HandLength = 120;

    /// <summary>Changes the index of a text box with its corner on the right into that of one with its corner on the left, and back.</summary>
    private const int Mirrored = 2;

    private readonly List<SceneObject> highlights = [];

    // Move the finger and the text to their targets, which may be moving. null for fixed places.
    private Action? followWithFinger;
    private Action? followWithText;

    /// <summary>The object beside which the text is shown. null for a fixed place.</summary>
    private SceneObject? textTarget;

    /// <summary>
    /// Whether the target of the finger or the text is hidden, for example because another page is shown. Then the whole window is
    /// transparent.
    /// </summary>
    private bool isGone;

    [Flags]
    public enum TutorialUIType
    {
        None = 0,
        Finger = 1,
        Text = 2,
        Highlight = 4,
        Dialogue = 8,
        All = 15,
    }

    private IEnumerable<(TutorialUIType Type, SceneObject? Part)> Elements =>
        [
            (TutorialUIType.Finger, _finger),
            (TutorialUIType.Text, _tutorialText),
            (TutorialUIType.Highlight, _highlight),
            (TutorialUIType.Dialogue, _dialogueObj),
        ];

    public static PopupTutorial? Shown =>
        MainSystem.wasCreated && MainSystem.GUIMgr.GetUI<GUIWindow_PopupTutorial>() is { } window && window.IsVisible()
            ? window.GetUI<PopupTutorial>()
            : null;

    /// <summary>
    /// The window, also while another page covers it. Parts that a lesson hides during that time must not appear again when the page
    /// closes.
    /// </summary>
    public static PopupTutorial? Made =>
        MainSystem.wasCreated ? MainSystem.GUIMgr.GetUI<GUIWindow_PopupTutorial>()?.Obj.Below<PopupTutorial>(true) : null;

    public bool HasText => _tutorialText is { OwnActive: true };

    /// <summary>
    /// Whether another window is in front, for example a message. The window to which the text belongs doesn't count. When it opens again,
    /// it comes in front, and the lesson must not wait for the player to leave it.
    /// </summary>
    public bool IsCovered => MainSystem.GUIMgr.GetLastWindow() is { } top && top != owner && top != textTarget.OrNone()?.Above<GUIWindow>();

    public bool IsReadable => HasText && !isGone && MainSystem.GUIMgr.GetLastWindow() == owner;

    /// <summary>
    /// Hides all parts. `onShow` must not do this, because a lesson can open the window several times in a row, each time to add a part.
    /// </summary>
    public override void onCreate()
    {
        base.onCreate();
        Hide(TutorialUIType.All, false);
    }

    public override void onClose()
    {
        base.onClose();
        Hide(TutorialUIType.All, false);
    }

    /// <summary>The back key doesn't close this window.</summary>
    public override bool onBack() => true;

    /// <param name="checkClose">Closes the window when nothing else is shown in it.</param>
    public void Hide(TutorialUIType type, bool checkClose)
    {
        foreach ((TutorialUIType element, SceneObject? part) in Elements)
            if (type.HasFlag(element))
                part.Show(false);
        if (checkClose && !Elements.Any(static element => element.Part is { OwnActive: true }))
            _owner?.CloseWindow();
    }

    public void Cutout(
        List<SceneObject> objects,
        List<K.Vector2> addSize,
        List<string> textures,
        float time,
        bool fixWidget,
        bool edge,
        List<string> removed
    )
    {
        if (!_highlight.IsAlive())
            return;
        _highlight.SetActive(true);
        foreach (SceneObject old in highlights)
            Engine.DestroyNow(old.OrNone());
        highlights.Clear();
        for (int i = 0; i < objects.Count && _highlightSlot != null; i++)
        {
            if (GetHighlightWidget(objects[i], removed.ElementAtOrDefault(i)) is not { } widget)
                continue;
            SceneObject slot = UiTree.Add(_highlight.Transform, _highlightSlot);
            highlights.Add(slot);
            K.Vector2 more = addSize.ElementAtOrDefault(i);
            slot.Get<TutorialHighlighSlot>()
                ?.SetData(widget, new(more.x, more.y), textures.ElementAtOrDefault(i) ?? "", time, fixWidget, edge);
        }
        owner?.SetRefreshChildPanelDepth();
    }

    public void Dialogue(TutorialDialogueProperty? row, Action close)
    {
        _dialogueObj.Show(true);
        if (_dialogue.IsAlive())
            _dialogue.Dialogue(row, close);
        else
            close();
    }

    public void DialogueEnd(Action close)
    {
        _dialogueObj.Show(true);
        if (_dialogue.IsAlive())
            _dialogue.DialogueEnd(close);
        else
            close();
    }

    public void DialogueQuickText() => _dialogue.OrNone()?.DialogueQuickText();

    /// <summary>Shows a finger that drags from one object to another, again and again.</summary>
    /// <param name="end">
    /// Offset of the end from <paramref name="to"/>. If <paramref name="to"/> is null, offset from the beginning of the movement.
    /// </param>
    public void Finger(SceneObject from, SceneObject? to, Vec2 start, Vec2 end, float angle, float duration)
    {
        Follow(
            ref followWithFinger,
            from,
            () =>
            {
                Vec2 begin = PlaceOf(from, _fingerDragTween) + start;
                Lead(begin, (to.OrNone() is { } goal ? PlaceOf(goal, _fingerDragTween) : begin) + end);
            }
        );
        ShowDrag(angle, duration);
    }

    public void Finger(Vec2 from, Vec2 to, float angle, float duration)
    {
        followWithFinger = null;
        Lead(from, to);
        ShowDrag(angle, duration);
    }

    public void Finger_Tab(SceneObject at, Vec2 offset)
    {
        ShowFinger(false);
        Follow(ref followWithFinger, at, () => Point(PlaceOf(at, _fingerTab?.Transform) + offset));
    }

    public void Finger_Tab(Vec2 at)
    {
        ShowFinger(false);
        followWithFinger = null;
        Point(at);
    }

    /// <param name="anchor">
    /// Index of the text box in <see cref="_tutorialTextArr"/>. It decides which corner of the text is placed at the object's centre plus
    /// <paramref name="offset"/>.
    /// </param>
    public void Text(string text, SceneObject at, Vec2 offset, int fontSize, int anchor, bool hasGround)
    {
        textTarget = at;
        Follow(
            ref followWithText,
            at,
            () =>
            {
                Vec2 middle = PlaceOf(at, _tutorialTextArr.ElementAtOrDefault(anchor));
                if (IsOutside(middle.X + offset.X, anchor))
                    ShowText(text, middle + offset with { X = -offset.X }, fontSize, anchor ^ Mirrored, hasGround);
                else
                    ShowText(text, middle + offset, fontSize, anchor, hasGround);
            }
        );
    }

    public void Text(string text, Vec2 at, int fontSize, int anchor, bool hasGround)
    {
        followWithText = null;
        textTarget = null;
        ShowText(text, at, fontSize, anchor, hasGround);
    }

    protected override void HookFrame()
    {
        isGone = false;
        if (_finger is { OwnActive: true })
            followWithFinger?.Invoke();
        if (HasText)
            followWithText?.Invoke();
        ShowIfNotGone();
    }

    private void ShowIfNotGone()
    {
        if (owner.OrNone()?.Obj.Get<Panel>() is { } panel)
            panel.alpha = isGone ? 0 : 1;
    }

    private void Follow(ref Action? follow, SceneObject target, Action place)
    {
        follow = () =>
        {
            if (!target.IsAlive())
                return;
            isGone |= !target.Active;
            place();
        };
        follow();
        ShowIfNotGone();
    }

    /// <summary>Whether a text box with its corner at <paramref name="x"/> would leave the screen on the other side.</summary>
    private bool IsOutside(float x, int anchor)
    {
        int width = _tutorialTextArr.ElementAtOrDefault(anchor)?._sprite?.width ?? 0;
        float end = (anchor & Mirrored) != 0 ? x + width : x - width;
        return MathF.Abs(end) > MainSystem.GUIMgr.GetRealScreenSize().X / 2;
    }

    private void ShowText(string text, Vec2 at, int fontSize, int anchor, bool hasGround)
    {
        _tutorialText.Show(true);
        for (int i = 0; i < _tutorialTextArr.Length; i++)
        {
            _tutorialTextArr[i].Show(i == anchor);
            if (i == anchor)
                _tutorialTextArr[i].OrNone()?.SetData(text, at.X, at.Y, fontSize, hasGround);
        }
    }

    private void ShowDrag(float angle, float duration)
    {
        // hiding the finger also ends the repeated sound of its last movement
        _fingerDragTween.Show(false);
        ShowFinger(true);
        if (!_fingerDragTween.IsAlive())
            return;
        if (duration > 0)
            _fingerDragTween.duration = duration;
        _fingerDragTween.Transform.LocalEuler = new(0, 0, angle);
        _fingerDragTween.PlayForward();
        _fingerDragTween.ResetToBeginning();
        _fingerDragTween.Obj.Get<UiSound>()?.loopPlay(_fingerDragTween.duration);
    }

    private void Lead(Vec2 from, Vec2 to)
    {
        if (_fingerDragTween.IsAlive())
        {
            _fingerDragTween.from = new(from, 0);
            _fingerDragTween.to = new(to, 0);
        }
    }

    /// <summary>The finger points from below. At the lower edge of the screen there is no room for it, so it points from above.</summary>
    private void Point(Vec2 at)
    {
        if (!_fingerTab.IsAlive())
            return;
        _fingerTab.Transform.LocalPosition = new(at, 0);
        _fingerTab.Transform.LocalEuler = new(0, 0, at.Y < HandLength - (MainSystem.GUIMgr.GetRealScreenSize().Y / 2) ? 180 : 0);
    }

    /// <summary>
    /// Shows the finger that drags or the one that taps. Hides the other one before their parent becomes active, so that its sound isn't
    /// played.
    /// </summary>
    private void ShowFinger(bool drags)
    {
        _fingerTab.Show(!drags);
        _fingerDragTween.Show(drags);
        _finger.Show(true);
    }

    /// <summary>Centre of the target, in the coordinates that <paramref name="mover"/> uses.</summary>
    private static Vec2 PlaceOf(SceneObject target, Component? mover) => mover.IsAlive() ? PlaceOf(target, mover.Transform) : default;

    private static Vec2 PlaceOf(SceneObject target, Transform? mover)
    {
        Vec3 at = mover?.Parent?.ToLocal(MiddleOf(target)) ?? Vec3.Zero;
        return new(at.X, at.Y);
    }

    /// <summary>Centre of the target's widget, whose position may be a corner. Without a widget, the position of the target.</summary>
    private static Vec3 MiddleOf(SceneObject target) =>
        target.Get<UIWidget>() is { } widget ? (widget.worldCorners[0] + widget.worldCorners[2]) / 2 : target.Transform.Position;

    private static UIWidget? GetHighlightWidget(SceneObject part, string? removed)
    {
        foreach (string name in (removed ?? "").Split(',', StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries))
            if (Removable.TryGetValue(name, out Func<SceneObject, Component?>? find) && find(part) is { } component)
                Engine.Destroy(component);
        return part.Below<UIWidget>();
    }
}
