namespace RuneClash.Lobby;

/// <summary>Which badges of a <see cref="UIBadgeBtn"/> are shown if several of them apply.</summary>
public enum enumBadgePriority
{
    /// <summary>Each badge is shown independently of the others.</summary>
    None,

    /// <summary>Only the first badge that applies is shown.</summary>
    Index,
}

/// <summary>A button with badges for news. Call <see cref="onVisible"/> to update them.</summary>
public class UIBadgeBtn : Component
{
    public enumBadgePriority badgePriority;
    public SceneObject? _newObj;
    public SceneObject? _newObj2;
    public SceneObject? _newObj3;

    protected static UserData User => MainSystem.userData;

    /// <summary>True while the feature behind the button is locked. The button shows no badges then.</summary>
    protected virtual bool isClosed => false;

    public virtual bool isNew => false;

    public virtual bool isNew2 => false;

    public virtual bool isNew3 => false;

    public virtual void onVisible()
    {
        // Read `isNew`, `isNew2` and `isNew3` only once, because reading can reset them: see `ShopManager.IsNewShopDaily`.
        bool isAlone = badgePriority == enumBadgePriority.Index;
        bool first = !isClosed && isNew;
        bool second = !isClosed && !(isAlone && first) && isNew2;
        bool third = !isClosed && !(isAlone && (first || second)) && isNew3;
        // several badges can be the same object, which is shown if any of them is due
        (SceneObject? Mark, bool IsDue)[] marks = [(_newObj, first), (_newObj2, second), (_newObj3, third)];
        foreach ((SceneObject? mark, _) in marks)
            mark.Show(Array.Exists(marks, own => own.Mark == mark && own.IsDue));
    }

    [TrellisEventHandler]
    public virtual void OnClick() { }
}
