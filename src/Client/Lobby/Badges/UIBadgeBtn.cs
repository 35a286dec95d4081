namespace RuneClash.Lobby;

public enum enumBadgePriority
{
    /// <summary>Each mark by itself.</summary>
    None,

    /// <summary>Only the first that applies.</summary>
    Index,
}

/// <summary>A button that tells when something new waits behind it. Nothing is remembered: whoever owns the button asks it to look again.</summary>
public class UIBadgeBtn : Component
{
    public enumBadgePriority badgePriority;
    public SceneObject? _newObj;
    public SceneObject? _newObj2;
    public SceneObject? _newObj3;

    protected static UserData User => MainSystem.userData;

    /// <summary>News would call the player to a door that stays shut.</summary>
    protected virtual bool isClosed => false;

    public virtual bool isNew => false;

    public virtual bool isNew2 => false;

    public virtual bool isNew3 => false;

    public virtual void onVisible()
    {
        // each is read once: reading some of them takes their mark away
        bool isAlone = badgePriority == enumBadgePriority.Index;
        bool first = !isClosed && isNew;
        bool second = !isClosed && !(isAlone && first) && isNew2;
        bool third = !isClosed && !(isAlone && (first || second)) && isNew3;
        // several reasons may share one mark
        (SceneObject? Mark, bool IsDue)[] marks = [(_newObj, first), (_newObj2, second), (_newObj3, third)];
        foreach ((SceneObject? mark, _) in marks)
            mark.Show(Array.Exists(marks, own => own.Mark == mark && own.IsDue));
    }

    [TrellisEventHandler]
    public virtual void OnClick() { }
}
