namespace RuneClash.Ui;

/// <summary>An almost invisible widget that reserves a place in the drawing order for an effect, which is no widget itself.</summary>
public class CustomDrawCallWidget : UIWidget
{
    private Material? own;

    public UIWidget? TargetWidget { get; private set; }

    protected override Material? PictureMaterial => own ??= new Material(Shader.Find("Unlit/Transparent Colored")) { Name = "effect" };

    protected override Texture? ShownTexture => null;

    /// <summary>Creates a place one depth in front of a widget or behind it.</summary>
    /// <param name="onPlace">Gets the render queue of the place whenever it is drawn.</param>
    internal static CustomDrawCallWidget Beside(UIWidget target, bool isFront, Action<int> onPlace)
    {
        SceneObject obj = Engine.New("place of an effect", target.Transform.Parent);
        obj.Layer = target.Obj.Layer;
        CustomDrawCallWidget made = obj.Add<CustomDrawCallWidget>();
        made.mExceptBound = true;
        made.onRender = _ => onPlace(made.drawCall?.renderQueue ?? 0);
        made.MoveTo(target, isFront);
        return made;
    }

    internal void MoveTo(UIWidget target, bool isFront)
    {
        TargetWidget = target;
        Transform.SetParent(target.Transform.Parent, false);
        Transform.LocalPosition = target.Transform.LocalPosition;
        Resize(target.width, target.height);
        depth = target.depth + (isFront ? 1 : -1);
    }

    protected override void OnFill(List<Vec3> vertices, List<Vec2> uvs, List<Color> colors)
    {
        // A widget that draws nothing gets no draw call, and so no place.
        Color faint = new(1, 1, 1, 0.01f);
        vertices.AddRange([default, new(0, 1, 0), new(1, 1, 0), new(1, 0, 0)]);
        uvs.AddRange([default, new(0, 1), new(1, 1), new(1, 0)]);
        colors.AddRange([faint, faint, faint, faint]);
    }
}
