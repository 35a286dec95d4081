namespace RuneClash.Lobby;

/// <summary>
/// Shows how the player gets something that he doesn't own. If he gets it in another window, such as the shop, a click opens that window.
/// </summary>
public sealed class GainButton : Component
{
    /// <summary>Shown if a click opens another window.</summary>
    public SceneObject? way;

    /// <summary>Shown instead of `way` if there is no window to open.</summary>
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
