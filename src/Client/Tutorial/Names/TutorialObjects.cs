namespace RuneClash.Tutorial;

/// <summary>Gives parts of a screen the names that lessons use. They can be found while the screen is active.</summary>
public class TutorialObjects : Component
{
    public ObjectData[] objReferences = [];

    private readonly Dictionary<string, ObjectData> objReferencesTable = [];

    [Authored]
    public sealed class ObjectData
    {
        public string name = "";
        public SceneObject? obj;

        public T? GetComponent<T>()
            where T : class => obj.OrNone()?.Get<T>();
    }

    /// <summary>Does nothing when the name is already used.</summary>
    public void RegistObj(string name, SceneObject? part) => objReferencesTable.TryAdd(name, new() { name = name, obj = part });

    /// <summary>Removes a name that a lesson has registered. Names from the layout stay.</summary>
    public void Forget(string name)
    {
        if (!Array.Exists(objReferences, entry => entry.name == name))
            objReferencesTable.Remove(name);
    }

    public virtual ObjectData? FindObject(string name) => objReferencesTable.GetValueOrDefault(name);

    protected override void HookCreated()
    {
        foreach (ObjectData entry in objReferences)
            if (entry.name != "")
                objReferencesTable.TryAdd(entry.name, entry);
    }

    protected override void HookEnabled() => TutorialObjectManager.Instance.AddTutorialObjects(this);

    protected override void HookDisabled() => TutorialObjectManager.Instance.RemoveTutorialObjects(this);
}
