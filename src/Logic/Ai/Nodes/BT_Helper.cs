/*
 * Evaluates the operators from the tree file for the condition nodes. Both CompareValue overloads
 * lead to one comparison, while CompareTimeState tests bits, and an unknown operator is logged and
 * counts as not met.
 */
namespace K.Logic.BT;

public static class BT_Helper
{
    /// <summary>
    /// The first value is the left operand: Greater with 5 and 3 is true. As a float, 16777217
    /// would round to 16777216 and seem equal to it.
    /// </summary>
    public static bool CompareValue(BT_Operator operator_, int originValue, int compareValue) =>
        Compare(operator_, originValue, compareValue);

    public static bool CompareValue(BT_Operator operator_, float originValue, float compareValue) =>
        Compare(operator_, originValue, compareValue);

    /// <summary>Compares the numbers as double, which can store every int and float exactly.</summary>
    private static bool Compare(BT_Operator operator_, double origin, double compare) =>
        operator_ switch
        {
            BT_Operator.Greater => origin > compare,
            BT_Operator.GreaterAndEqual => origin >= compare,
            BT_Operator.Equal => origin == compare,
            BT_Operator.LessAndEqual => origin <= compare,
            BT_Operator.Less => origin < compare,
            _ => Undefined("[E] bt CompareValue error. Not defined operator. {0}", operator_),
        };

    /// <summary>Time events are bits. `Less` and `LessAndEqual` check that the bit isn't set, the other operators that it is.</summary>
    public static bool CompareTimeState(BT_Operator operator_, int curTimeEvent, int compareTimeEvent)
    {
        // One common bit is enough: 3 & 2 is 2, so the event is set, while 1 & 2 is 0.
        bool shared = (curTimeEvent & compareTimeEvent) != 0;
        return operator_ switch
        {
            BT_Operator.Greater or BT_Operator.GreaterAndEqual or BT_Operator.Equal => shared,
            BT_Operator.LessAndEqual or BT_Operator.Less => !shared,
            _ => Undefined("[E] bt CompareTimeState error. Not defined operator. {0}", operator_),
        };
    }

    /// <summary>
    /// Returns a bool so that it can serve as a switch arm.
    /// </summary>
    internal static bool Undefined(string message, BT_Operator operator_)
    {
        LogicMain.DebugLog_.LogErrorFormat(message, (int)operator_);
        return false;
    }
}
