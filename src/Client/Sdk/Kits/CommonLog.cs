using VelmoraS.Internal;

namespace VelmoraS;

/// <summary>Reads a log of the publisher's platform. Not supported by <see cref="RuneClash.Sdk.HomePlatform"/>.</summary>
public static class CommonLog
{
    public delegate void UpdateEventDelegate();

    public delegate void ElementsDelegate(string? elements);

    private static readonly Kit Kit = new("CommonLog", "com.velmora.gantry.log.VLGLogGantry", "1.0.0.4000");

    public static void SetCommonLogUpdateEventDelegate(UpdateEventDelegate? callback) =>
        Kit.Do(
            "SetCommonLogUpdateEventDelegate",
            "vlg_commonLog_setCommonLogUpdateEventDelegate",
            Kit.Await("CommonLogUpdateEventCallback ", callback, static (call, _) => call())
        );

    public static void GetElements(ElementsDelegate? callback) =>
        Kit.Do(
            "GetElements",
            "vlg_commonLog_getElements",
            Kit.Await("ElementsCallback ", callback, static (call, reply) => call(reply.GetString("elements")))
        );
}
