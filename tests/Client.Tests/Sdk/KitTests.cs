/*
 * Calls the kits as the game would and checks what comes back. The first test finds the methods by
 * reflection, builds arguments from the parameter types and passes callbacks that write their
 * arguments to a list. The others check how forum data, purchase results and session properties
 * are turned into JSON and back. For the session, a Recorder takes the platform's place, so that
 * the test can read outgoing calls and send an answer itself.
 */
using System.Linq.Expressions;
using System.Reflection;
using RuneClash.Sdk;
using VelmoraS;
using VelmoraS.Internal;

namespace RuneClash.Tests;

/// <summary>
/// The kits, including methods that the game doesn't use. A kit is the game's access to one service of the publisher's platform.
/// </summary>
public sealed class KitTests : ScreenTest, IDisposable
{
    /// <summary>Services that the home platform doesn't have. None of their requests may succeed.</summary>
    private static readonly Type[] Absent =
    [
        typeof(Google),
        typeof(Twitter),
        typeof(Facebook),
        typeof(GameCenter),
        typeof(SignInWithApple),
        typeof(ForumGuild),
    ];

    /// <summary>
    /// Creating it installs a fresh platform and session. Disposing of it puts the former platform
    /// back, even if a test has installed a Recorder in between.
    /// </summary>
    private readonly HomeRun home = new();

    /// <summary>
    /// The call of Dispose below reaches the inherited method and not this one, because an explicit
    /// implementation can't be called by its simple name. The platform goes first, while the base
    /// class is still intact.
    /// </summary>
    void IDisposable.Dispose()
    {
        home.Dispose();
        Dispose();
    }

    /// <summary>The game blocks all input during some of these requests, so each request must get an answer.</summary>
    [Fact]
    public void Each_request_gets_an_answer_and_none_to_a_missing_service_succeeds()
    {
        // Names are collected and checked after the loop, so that one run reports all failing
        // methods and not just the first.
        List<string> silent = [];
        List<string> wrong = [];
        int asked = 0;
        // DeclaredOnly leaves out inherited methods, which would otherwise be called again for
        // each derived type.
        const BindingFlags Declared = BindingFlags.Public | BindingFlags.Static | BindingFlags.Instance | BindingFlags.DeclaredOnly;
        IEnumerable<Type> kits = typeof(Session)
            .Assembly.GetTypes()
            .Where(static type => type is { Namespace: "VelmoraS", IsPublic: true });
        foreach (MethodInfo method in kits.SelectMany(static type => type.GetMethods(Declared)).Where(Asks))
        {
            List<object?[]> answers = [];
            object?[] arguments = [.. method.GetParameters().Select(parameter => ArgumentFor(parameter.ParameterType, answers.Add))];
            // Static methods need no owner. An instance method is called on the session or on a
            // made-up profile, so a further class with instance methods that ask something needs
            // its own case here, or Invoke throws.
            object? owner = null;
            if (!method.IsStatic)
                owner = method.DeclaringType == typeof(Session) ? Session.GetInstance() : new GameCenterProfile("p", "g", "n");
            method.Invoke(owner, arguments);
            // Answers may come some frames after the call.
            Steps(3);
            string name = $"{method.DeclaringType!.Name}.{method.Name}";
            asked++;
            // Only the first answer is judged. For a service that is missing, a leading Result
            // with the code for success is wrong, while any other answer will do.
            if (answers.Count == 0)
                silent.Add(name);
            else if (Absent.Contains(method.DeclaringType) && answers[0] is [Result { Code: Result.SUCCESS }, ..])
                wrong.Add(name);
        }
        Assert.Empty(silent);
        Assert.Empty(wrong);
        // Without this range the test would pass if the filter found no methods at all, because
        // both lists would be empty.
        Assert.InRange(asked, 60, 200);
    }

    [Fact]
    public void Data_of_forum_players_is_the_same_after_writing_and_reading()
    {
        // 1L << 40 is 1099511627776, which doesn't fit into 32 bits, so a number cut short on the
        // way would be noticed.
        ForumPlayerParameter player = new() { userSeq = 1L << 40, playerImageUrl = "face.png" };
        ForumPlayerParameter back = new(K.Logic.JsonTree.ParseObject(player.ToJsonString()));
        Assert.Equal((1L << 40, "face.png", ""), (back.userSeq, back.playerImageUrl, back.serverId));
        // The type of the article is written as its number, nickName under the key "nickname", and
        // texts that were not set as empty strings.
        Assert.Equal(
            """{"articleType":2,"nickname":"Maud","prevLevelName":"","afterLevelName":"","title":"","content":""}""",
            new ForumArticleParameter { articleType = ForumArticleType.MemberlevelChange, nickName = "Maud" }.ToJsonString()
        );
    }

    /// <summary>
    /// The server's answer contains a result for each purchase. The store may delete only purchases whose result means that the player has
    /// the goods, such as 0 and 805. If <c>isPurchase</c> is false, it may delete all. −999 stands for an answer that can't be read, −1 for
    /// no answer.
    /// </summary>
    [Theory]
    [InlineData(
        true,
        """{"resCode":0,"results":[{"transactionId":1,"result":0},{"transactionId":2,"result":805},{"transactionId":3,"result":1}]}""",
        0,
        "1 2"
    )]
    [InlineData(false, """{"resCode":0,"results":[{"transactionId":1,"result":0},{"transactionId":3,"result":1}]}""", 0, "1 3")]
    [InlineData(true, """{"resCode":9,"results":[{"transactionId":1,"result":0}]}""", 9, "")]
    [InlineData(true, """{"resCode":0,"results":[{"transactionId":1,"result":0},{"result":0}]}""", -999, "1")]
    [InlineData(true, "{", -999, "")]
    [InlineData(true, "", -1, "")]
    public void Only_purchases_that_are_settled_are_removed(bool isPurchase, string answer, int result, string forgotten)
    {
        // An error code for the whole answer outweighs its entries: with resCode 9, purchase 1 is
        // kept although its own result is 0. An entry without a transactionId makes the result
        // -999, but purchase 1, read before it, may still be removed.
        ConsumeData data = new(isPurchase, answer);
        Assert.Equal(
            (result, forgotten),
            (data.getResult(), string.Join(' ', data.getConsumeData().Select(static purchase => purchase.getTransactionId())))
        );
    }

    [Fact]
    public void A_session_ignores_unknown_properties_in_both_directions()
    {
        // Must be installed before Execute, because the test reads the call from its list.
        Recorder outside = new();
        ClassLoader.Outside = outside;
        TCPSession.Execute(
            TCPSession.Action.SET_PROPERTIES,
            new()
            {
                [TCPSession.WORLD_ID] = 7,
                [TCPSession.CHARACTER_ID] = "maud",
                ["extra"] = "x",
                ["propertyList"] = new List<object> { new TCPSessionIntProperty("wins", 3), "text" },
            }
        );
        // Of the four entries only two arrive. The number under WORLD_ID, the unknown key "extra"
        // and the plain text inside the list are dropped without an error.
        Assert.Equal(
            """
            {"characterID":"maud","propertyList":[{"Key":"wins","StringValue":"","IntValue":3,"LongValue":0,"BooleanValue":false,"PropertyType":1,"ValueType":1}]}
            """,
            outside.Arguments("vlg_tcpsession_execute")[1]
        );

        Dictionary<string, object?> received = [];
        TCPSession.TCPSessionExecuteDelegate.GetInstance().Received = (_, values) => received = values;
        // The recorded registration contains the number of the game's listener. The answer below
        // must carry the same number to reach Received.
        int number = (int)outside.Arguments("vlg_tcpsession_setTCPSessionExecuteListener")[0]!;
        CallbackManager.VelmoraGameObject!.Callback(
            $$$"""
            {"handlerNum":{{{number}}},"responseType":8,"responseDictionary":{"cause":2,"propertyList":[
                {"Key":"wins","PropertyType":1,"ValueType":1,"IntValue":4},{"Key":"odd","PropertyType":1,"ValueType":7},{"Key":"seen","PropertyType":0}]}}
            """
        );
        Assert.Equal(2, received["cause"]);
        // "wins" has a value type for whole numbers and comes back with 4, and "seen" with the
        // property type 0 has only a key. "odd" has the unknown value type 7 and is left out,
        // without spoiling its neighbours.
        Assert.Equal(
            [new TCPSessionIntProperty("wins", 4), new TCPSessionKeyOnlyProperty("seen")],
            (IEnumerable<TCPSessionProperty>)received["propertyList"]!
        );
    }

    /// <summary>Whether the test expects an answer. Some methods only register for later events, or never run their callback.</summary>
    private static bool Asks(MethodInfo method) =>
        method.GetParameters() is [.., { ParameterType: var last }]
        && typeof(Delegate).IsAssignableFrom(last)
        && !method.IsSpecialName
        && method.Name is not ("replaceSubscription" or "skuListCustom" or "setStartPurchaseDelegate")
        && (
            !method.Name.StartsWith("Set", StringComparison.Ordinal)
            || method.Name is "SetTag" or "SetAllowPushNotification" or "SetWorldsAllowPushNotification"
        );

    /// <summary>
    /// Makes an argument from the type alone: a recording callback, a short text, an empty array,
    /// an object of the kits, or the type's default value. It calls itself for the parameters of a
    /// constructor, so callbacks inside such an object report to the same list.
    /// </summary>
    private static object? ArgumentFor(Type type, Action<object?[]> answered)
    {
        // Has to come before the test for classes below, because a delegate type from the same
        // namespace is a class too.
        if (typeof(Delegate).IsAssignableFrom(type))
        {
            // build a callback of this type that passes all its arguments to `answered`, as one array
            ParameterExpression[] given =
            [
                .. type.GetMethod("Invoke")!.GetParameters().Select(static parameter => Expression.Parameter(parameter.ParameterType)),
            ];
            // An expression tree doesn't box by itself, so an int or an enum must be converted
            // before it fits into an array of objects.
            Expression all = Expression.NewArrayInit(typeof(object), given.Select(static one => Expression.Convert(one, typeof(object))));
            // The body returns nothing, so this works only for callback types without a return
            // value.
            return Expression.Lambda(type, Expression.Invoke(Expression.Constant(answered), all), given).Compile();
        }
        if (type == typeof(string))
            return "x";
        if (type == typeof(byte[]))
            return Array.Empty<byte>();
        if (type is { Namespace: "VelmoraS", IsClass: true })
        {
            // The constructor with the most parameters fills as much of the object as possible. A
            // class that needs itself as a parameter would recurse without end.
            ConstructorInfo maker = type.GetConstructors().MaxBy(static own => own.GetParameters().Length)!;
            return maker.Invoke([.. maker.GetParameters().Select(parameter => ArgumentFor(parameter.ParameterType, answered))]);
        }
        return type.IsValueType ? Activator.CreateInstance(type) : null;
    }

    /// <summary>A platform that accepts each call and records it.</summary>
    private sealed class Recorder : IOutside, IOutsideObject
    {
        private readonly List<(string Method, object?[] Arguments)> calls = [];

        /// <summary>
        /// Gives the latest call with this name, and throws if there was none.
        /// </summary>
        public object?[] Arguments(string method) => calls.Last(call => call.Method == method).Arguments;

        /// <summary>
        /// The recorder plays the class as well as its objects, so all calls end up in one list in
        /// their order.
        /// </summary>
        public IOutsideObject Open(string className) => this;

        public IOutsideObject New() => this;

        public object? Field(string name) => "";

        public object? Call(string method, params object?[] arguments)
        {
            calls.Add((method, arguments));
            return null;
        }
    }
}
