using System.Collections;
using System.Globalization;

namespace Quillet;

/// <summary>On a method of <see cref="QuilletMessageHandler"/>: the agent can call it under that name.</summary>
[AttributeUsage(AttributeTargets.Method)]
public sealed class QuilletCustomAPI(string methodName) : Attribute
{
    public string MethodName { get; } = methodName;
}

/// <summary>Operations that are always there: an agent tries the line with them.</summary>
public sealed class QuilletMessageHandler
{
    [QuilletCustomAPI("SampleMethod")]
    public QuilletResult CustomHandleMessage(string? param) => QuilletResultBuilder.Builder(true, "HandleMesssageTest Invoked").Build();

    /// <summary>Changes nothing.</summary>
    [QuilletCustomAPI("SampleGoldCheat")]
    public QuilletResult CheatGold(string? param) => QuilletResultBuilder.Builder(true, "Apply Gold Cheat Succeess").Build();

    /// <param name="param">How many seconds it counts.</param>
    [QuilletCustomAPI("SampleAsyncCustomAction")]
    public IEnumerator SampleAsyncCustomAction(long key, string? param)
    {
        int count = int.Parse(param!, CultureInfo.InvariantCulture);
        for (int i = 0; i < count; i++)
        {
            QuilletSDK.SendAsyncCustomResult(key, $"SampleAsyncCustomAction \"loop\" {i}");
            yield return Wait.Seconds(1);
        }
    }
}
