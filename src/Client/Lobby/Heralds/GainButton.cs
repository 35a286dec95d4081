namespace RuneClash.Lobby;

/// <summary>Leads to where the player gets what he lacks, or says what it waits for.</summary>
public sealed class GainButton : Component
{
    /// <summary>One can be pressed, the other only read.</summary>
    public SceneObject? way;
    public SceneObject? note;

    public UISprite? wayIcon;
    public UISprite? noteIcon;
    public UILabel? wayLabel;
    public UILabel? noteLabel;

    private GainPath? path;

    internal void Show(GainPath? path)
    {
        this.path = path;
        Obj.SetActive(path is { Way: not GainPath.Kind.None } or { Text: not "" });
        if (path == null)
            return;
        way.Show(path.Go != null);
        note.Show(path.Go == null);
        Pictures.Show(path.Go != null ? wayIcon : noteIcon, "Ui_Common", path.Icon);
        (path.Go != null ? wayLabel : noteLabel).Write(path.Text);
    }

    [TrellisEventHandler]
    public void OnClick() => path?.Go?.Invoke();
}
