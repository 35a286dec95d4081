using System.Threading;

namespace VelmoraS.Internal;

/// <summary>Stores the callbacks for answers of the publisher's platform. Each gets a number of its own.</summary>
public static class CallbackManager
{
    public delegate void OnResponse(CallbackMessage message);

    private static readonly Dictionary<int, OnResponse> sHandlerDic = [];
    private static readonly Lock lockObject = new();

    private static int sHandlerNum;
    private static VLGameObject? vlGameObject;

    /// <summary>
    /// Receives the answers of the platform. It is created if it does not exist. If a second one is set, the second one is destroyed.
    /// </summary>
    public static VLGameObject? VelmoraGameObject
    {
        get => vlGameObject.OrNone() ?? Engine.Find<VLGameObject>(true) ?? Engine.New(VLGameObject.ObjectName).Add<VLGameObject>();
        set
        {
            if (value == vlGameObject)
                return;
            if (value != null && vlGameObject.IsAlive())
                Engine.Destroy(value.Obj);
            else
                vlGameObject = value;
        }
    }

    internal static void Forget(VLGameObject gone)
    {
        if (vlGameObject == gone)
            vlGameObject = null;
    }

    public static int GetetHandlerNum()
    {
        lock (lockObject)
            return ++sHandlerNum;
    }

    /// <returns>The number of the callback, or 0 for null.</returns>
    public static int AddHandler(OnResponse? handler)
    {
        if (handler == null)
            return 0;
        int number = GetetHandlerNum();
        sHandlerDic.Add(number, handler);
        return number;
    }

    public static OnResponse? GetHandler(int handlerNum) => sHandlerDic.GetValueOrDefault(handlerNum);

    public static void RemoveHandler(int handlerNum) => sHandlerDic.Remove(handlerNum);
}
