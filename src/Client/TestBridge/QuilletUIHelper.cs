/*
 * Searches the scene tree for the test agent and describes the hits as QuilletUIObject. The
 * searches by name, text, sprite, texture and position go through Find, which walks ActiveObjects
 * and applies first a test, then the rectangle; the search by marker needs no rectangle. The two
 * hierarchy methods return nested trees instead of flat lists. An inactive object hides everything
 * below it.
 */
using RuneClash.App;

namespace Quillet.Helpers;

/// <summary>Finds objects of the current scenes for the test agent. Use it only on the main thread.</summary>
public sealed partial class QuilletUIHelper
{
    private static QuilletUIHelper? instance;

    /// <summary>
    /// Evaluated lazily: each loop over it walks the scenes again, a parent before its children.
    /// </summary>
    private static IEnumerable<SceneObject> ActiveObjects => Engine.Roots.Where(static root => root.Active).SelectMany(WithAllBelow);

    public static QuilletUIHelper GetInstance() => instance ??= new();

    public static string GetScene() => Engine.Scenes.Active?.Name ?? "";

    public static List<string> GetSceneList() =>
        [.. SceneEnum.All.Where(static scene => scene.IsInBuild).Select(static scene => scene.Name)];

    /// <summary>Whether the object has a button, a text or a picture.</summary>
    public static bool IsTrellis(SceneObject target) =>
        target.Get<UIButton>() != null
        || target.Get<UILabel>() != null
        || target.Get<UISprite>() != null
        || target.Get<UITexture>() != null;

    /// <summary>
    /// Whether the centre of <paramref name="objectRect"/> lies in <paramref name="rect"/> or on its edge. Both contain left, top, width
    /// and height.
    /// </summary>
    /// <exception cref="ArgumentException"><paramref name="rect"/> is null or has fewer than four numbers.</exception>
    public static bool IsInRect(double[] objectRect, double[]? rect) =>
        rect is { Length: >= 4 }
            ? Holds(rect, objectRect[0] + objectRect[2] * 0.5, objectRect[1] + objectRect[3] * 0.5)
            : throw new ArgumentException("A rectangle has four numbers.");

    public List<QuilletUIObject> GetUIHierachy() => [.. Engine.Roots.Where(static root => root.Active).Select(Traverse)];

    public List<QuilletUIObject> GetUIHierachyAllComponents() =>
        [.. Engine.Roots.Where(static root => root.Active).Select(TraverseAllComponents)];

    /// <summary>
    /// A null marker must be refused, because objects without a QuilletMarker also give null in the
    /// comparison and would match.
    /// </summary>
    public List<QuilletUIObject> GetGameObjectListByMarker(string? marker) =>
        string.IsNullOrEmpty(marker)
            ? []
            :
            [
                .. ActiveObjects
                    .Where(target => target.Get<QuilletMarker>()?.Marker == marker && IsTrellis(target))
                    .Select(static target => Describe(target, null)),
            ];

    public List<QuilletUIObject> GetGameObjectListByName(string? name, double[]? rect) =>
        Find(name, rect, target => target.Name == name && IsTrellis(target));

    public List<QuilletUIObject> GetGameObjectListByText(string? text, double[]? rect) =>
        Find(text, rect, target => target.Get<UILabel>()?.text == text);

    /// <summary>
    /// Hits through UISprite come first, then those through the texture of an ImageSprite. An
    /// object that fits both ways is listed twice.
    /// </summary>
    public List<QuilletUIObject> GetGameObjectListBySprite(string? sprite, double[]? rect) =>
        [
            .. Find(sprite, rect, target => target.Get<UISprite>()?.spriteName == sprite),
            .. Find(sprite, rect, target => target.Get<ImageSprite>()?.mainTexture?.Name == sprite),
        ];

    /// <summary>
    /// Leaves out an ImageSprite, because GetGameObjectListBySprite finds it by its texture name.
    /// </summary>
    public List<QuilletUIObject> GetGameObjectListByTexture(string? texture, double[]? rect) =>
        Find(texture, rect, target => target.Get<UITexture>() is { } own and not ImageSprite && own.mainTexture?.Name == texture);

    /// <summary>
    /// Has no text to compare, so the check for an empty one is turned off, and only IsTrellis and
    /// the rectangle decide.
    /// </summary>
    public List<QuilletUIObject> GetGameObjectListByPosition(double[]? rect) => Find(null, rect, IsTrellis, needsText: false);

    private static QuilletUIObject Traverse(SceneObject target)
    {
        QuilletUIObject found = new();
        found.SetObject(target);
        // Objects without a button, text or picture also become nodes, as nothing is filtered here
        // except inactive children.
        found.children.AddRange(ActiveChildren(target).Select(Traverse));
        return found;
    }

    private static QuilletUIObject TraverseAllComponents(SceneObject target)
    {
        QuilletUIObject found = new();
        found.SetObjectAllComponents(target);
        found.children.AddRange(ActiveChildren(target).Select(TraverseAllComponents));
        return found;
    }

    private static IEnumerable<SceneObject> ActiveChildren(SceneObject target)
    {
        for (int i = 0; i < target.Transform.Count; i++)
            if (target.Transform[i].Obj is { Active: true } child)
                yield return child;
    }

    /// <summary>
    /// Does not check the target itself, so callers must pass an active object, as ActiveObjects
    /// does with its roots.
    /// </summary>
    private static IEnumerable<SceneObject> WithAllBelow(SceneObject target) =>
        ActiveChildren(target).SelectMany(WithAllBelow).Prepend(target);

    private static List<QuilletUIObject> Find(string? wanted, double[]? rect, Func<SceneObject, bool> fits, bool needsText = true)
    {
        List<QuilletUIObject> found = [];
        // Without a text, objects that lack the component would match: a missing UILabel gives
        // null, which equals a null text.
        if (needsText && string.IsNullOrEmpty(wanted))
            return found;
        // The rectangle is computed only for objects that fit, so a null or short rect throws only
        // if there is such an object. The var pattern matches every value and just keeps it for
        // Describe.
        foreach (SceneObject target in ActiveObjects)
            if (fits(target) && TrellisPositionHelper.GetTrellisScreenRect(target) is var own && IsInRect(own, rect))
                found.Add(Describe(target, own));
        return found;
    }

    private static QuilletUIObject Describe(SceneObject target, double[]? rect)
    {
        QuilletUIObject described = new();
        described.SetTrellisObject(target, rect);
        return described;
    }

    /// <summary>
    /// The edges belong to the rectangle. An object at 10, 20 with size 30, 40 has its centre at
    /// 25, 40, so IsInRect accepts it for the rectangle 0, 0, 25, 40, although part of it lies
    /// outside.
    /// </summary>
    private static bool Holds(double[] rect, double x, double y) =>
        rect[0] <= x && x <= rect[0] + rect[2] && rect[1] <= y && y <= rect[1] + rect[3];
}
