using Gantry;

namespace Trellis;

public partial class UICamera
{
    /// <summary>Maximum depth of events that are caused by other events. Ends endless loops.</summary>
    private const int Deepest = 10;

    private static int nested;

    /// <summary>Delivers an event to all components of an object.</summary>
    /// <param name="name">The name of the event, such as "OnClick". The interface is called "I" + name.</param>
    /// <returns>False if the object is missing or inactive, if a tutorial blocks the event, or if too many events are nested.</returns>
    public static bool Deliver(SceneObject? go, string name, object? arg = null) => Deliver(go, name, arg, false);

    /// <param name="isOwed">
    /// If true, a tutorial can't block the event. Used for releases, because an object that gets none would stay pressed.
    /// </param>
    private static bool Deliver(SceneObject? go, string name, object? arg, bool isOwed)
    {
        if (nested >= Deepest)
            return false;
        nested++;
        try
        {
            if (name.Equals("OnClick", StringComparison.OrdinalIgnoreCase))
                Gate?.Notify_DialogueQuickText(name);
            if (Gate?.CheckEventTutorialLock(go.OrNone(), name) == true && !isOwed)
                return false;
            if (!go.IsAlive() || !go.Active)
                return false;
            foreach (Component component in (Component[])[.. go.Components])
                if (component.IsAlive())
                    Tell(component, name, arg);
            Gate?.CameraNofity(go, name, arg);
        }
        catch (Exception error)
        {
            // The exception comes from `Gate`, through which the game watches and blocks events. `Tell` catches those of components.
            Log.Exception(error, $"{name} for \"{go?.Name}\"");
        }
        finally
        {
            nested--;
        }
        return true;
    }

    private static void Tell(Component component, string name, object? arg)
    {
        try
        {
            switch (name)
            {
                case "OnPress":
                    (component as IOnPress)?.OnPress(arg is true);
                    break;
                case "OnClick":
                    (component as IOnClick)?.OnClick();
                    break;
                case "OnSelect":
                    (component as IOnSelect)?.OnSelect(arg is true);
                    break;
                case "OnDragStart":
                    (component as IOnDragStart)?.OnDragStart();
                    break;
                case "OnDrag":
                    (component as IOnDrag)?.OnDrag(arg is Vec2 moved ? moved : default);
                    break;
                case "OnDragOver":
                    (component as IOnDragOver)?.OnDragOver(arg as SceneObject);
                    break;
                case "OnDragOut":
                    (component as IOnDragOut)?.OnDragOut(arg as SceneObject);
                    break;
                case "OnDragEnd":
                    (component as IOnDragEnd)?.OnDragEnd();
                    break;
                case "OnScroll":
                    (component as IOnScroll)?.OnScroll(arg is float steps ? steps : 0);
                    break;
                case "OnOver":
                    (component as IOnOver)?.OnOver(arg is true);
                    break;
            }
        }
        catch (Exception error)
        {
            Log.Exception(error, $"{component.Obj.Path}, {component.GetType().Name}.{name}");
        }
    }
}
