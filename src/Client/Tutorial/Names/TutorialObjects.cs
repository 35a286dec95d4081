namespace RuneClash.Tutorial;

/// <summary>Publishes parts of a screen under the names by which lessons point at them, as long as the screen is there.</summary>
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

    /// <summary>A name that is taken keeps its part.</summary>
    public void RegistObj(string name, SceneObject? part) => objReferencesTable.TryAdd(name, new() { name = name, obj = part });

    /// <summary>A name that a lesson has given is free again. Those of the layout stay.</summary>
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
