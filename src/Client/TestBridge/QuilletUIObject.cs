namespace Quillet.Helpers;

/// <summary>What the test agent learns about an object. The fields are written to the answer in this order.</summary>
public sealed class QuilletUIObject
{
    public List<string> clazz = [];
    public string name = "";
    public List<string> type = [];
    public double[] position = new double[2];
    public double[] rect = new double[4];
    public string marker = "";
    public string text = "";
    public string sprite = "";
    public string texture = "";
    public int instanceId;
    public List<QuilletUIObject> children = [];

    public void SetObject(SceneObject target)
    {
        if (QuilletUIHelper.IsTrellis(target))
            SetTrellisObject(target, null);
        else
            Name(target);
    }

    /// <param name="area">Null for the object's own rectangle.</param>
    public void SetTrellisObject(SceneObject target, double[]? area)
    {
        Name(target);
        rect = area ?? TrellisPositionHelper.GetTrellisScreenRect(target);
        position = TrellisPositionHelper.GetTrellisScreenPosition(target, rect);
        if (target.Get<UIButton>() != null)
            Add("UIButton", "button");
        if (target.Get<UILabel>() is { } label)
        {
            Add("UILabel", "text");
            text = label.text;
        }
        else if (target.Get<UISprite>() is { } image)
        {
            Add("UISprite", "image");
            sprite = image.spriteName;
        }
        // ImageSprite is a UITexture, but agents know it as a sprite
        else if (target.Get<ImageSprite>() is { } single)
        {
            Add("UISprite", "image");
            sprite = single.mainTexture?.Name ?? "";
        }
        else if (target.Get<UITexture>() is { } picture)
        {
            Add("UITexture", "texture");
            texture = picture.mainTexture?.Name ?? "";
        }
    }

    public void SetObjectAllComponents(SceneObject target)
    {
        foreach (Component component in target.Components)
            clazz.Add(component.GetType().FullName!);
        SetObject(target);
    }

    private void Name(SceneObject target)
    {
        name = target.Name;
        instanceId = target.ObjectId;
        marker = target.Get<QuilletMarker>()?.Marker ?? "";
    }

    private void Add(string className, string kind)
    {
        clazz.Add(className);
        type.Add(kind);
    }
}

/// <summary>What the test agent learns about an object that it has found by its components.</summary>
public sealed class QuilletCustomUIObject
{
    public List<string> clazz = [];
    public string name = "";
    public double[] position = new double[2];
    public double[] rect = new double[4];
    public string marker = "";
    public Dictionary<string, Dictionary<string, string>> properties = [];
    public int instanceId;

    /// <summary>
    /// Position and rectangle stay 0 unless one of the types derives from <see cref="UIWidget"/> or <see cref="UIWidgetContainer"/>.
    /// </summary>
    public void SetObject(SceneObject target, List<string> types, Dictionary<string, Dictionary<string, string>> values)
    {
        clazz = types;
        name = target.Name;
        properties = values;
        instanceId = target.ObjectId;
        marker = target.Get<QuilletMarker>()?.Marker ?? "";
        if (!types.Exists(IsOfInterface))
            return;
        position = TrellisPositionHelper.GetTrellisScreenPosition(target, null);
        rect = TrellisPositionHelper.GetTrellisScreenRect(target);
    }

    private static bool IsOfInterface(string type) =>
        QuilletUIHelper.Resolve(type) is { } known
        && (known.IsSubclassOf(typeof(UIWidgetContainer)) || known.IsSubclassOf(typeof(UIWidget)));
}
