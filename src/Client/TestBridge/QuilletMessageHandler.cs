using System.Collections;
using System.Globalization;

namespace Quillet;

/// <summary>Lets the test agent call a method of <see cref="QuilletMessageHandler"/> by this name.</summary>
[AttributeUsage(AttributeTargets.Method)]
public sealed class QuilletCustomAPI(string methodName) : Attribute
{
    public string MethodName { get; } = methodName;
}

/// <summary>Sample operations for test agents.</summary>
public sealed class QuilletMessageHandler
{
    [QuilletCustomAPI("SampleMethod")]
    public QuilletResult CustomHandleMessage(string? param) => QuilletResultBuilder.Builder(true, "HandleMesssageTest Invoked").Build();

    /// <summary>Changes nothing. It only shows how a cheat could look.</summary>
    [QuilletCustomAPI("SampleGoldCheat")]
    public QuilletResult CheatGold(string? param) => QuilletResultBuilder.Builder(true, "Apply Gold Cheat Succeess").Build();

    /// <param name="param">Number of seconds that the action takes.</param>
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
