using System.Globalization;
using VelmoraS.Internal;

namespace Quillet.Helpers;

/// <summary>A message of the test agent.</summary>
public sealed class QuilletMessage
{
    public int messageId { get; set; }

    public int messageType { get; set; }

    /// <summary>Name of the operation.</summary>
    public string? message { get; set; }

    public string? stringParam { get; set; }

    public double[]? position { get; set; }

    public long key { get; set; }

    /// <summary>
    /// Each entry contains the class of a component. It can also contain the name of a member, and the value to search for.
    /// </summary>
    public List<string?[]>? componentInfoList { get; set; }
}

/// <summary>Called by the test agent on its own thread.</summary>
public sealed class QuilletSdkMessageHandler
{
    public void onMessage(int messageType, string? message, IOutsideObject param) =>
        QuilletMainThreadDispatcher.Instance.pushMessage(
            new()
            {
                messageType = messageType,
                message = message,
                messageId = Read(() => Convert.ToInt32(param.Field("messageId"), CultureInfo.InvariantCulture)),
                stringParam = Read(() => (string?)param.Field("strArg")),
                position = Read(() =>
                    param.Field("position") is float[] place ? Array.ConvertAll(place, static number => (double)number) : null
                ),
                key = Read(() => Convert.ToInt64(param.Field("key"), CultureInfo.InvariantCulture)),
                componentInfoList = Read(() => ReadComponents(param)),
            }
        );

    private static List<string?[]> ReadComponents(IOutsideObject param)
    {
        List<string?[]> list = [];
        int count = (int)param.Call("getComponentInfoListSize")!;
        for (int i = 0; i < count; i++)
            list.Add((string?[])param.Call("getComponentInfo", i)!);
        return list;
    }

    /// <summary>Returns the default value if reading fails, so that the rest of the message can still be used.</summary>
    private static T? Read<T>(Func<T> read)
    {
        try
        {
            return read();
        }
        catch (Exception)
        {
            return default;
        }
    }
}
