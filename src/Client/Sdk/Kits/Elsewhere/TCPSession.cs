/*
 * Talks to the publisher over a lasting connection through one Kit and passes its events to
 * handlers set by the game. Opening the Kit registers two listeners: OnLine turns connect,
 * disconnect and reconnect events into calls on TCPSessionDelegate, and OnExecuted turns other
 * answers into a dictionary for TCPSessionExecuteDelegate. Requests go the other way: Execute
 * reduces the caller's dictionary to the supported values and sends it as JSON. Both delegates are
 * single instances. Set their handlers before connecting, because an event without a handler is
 * only logged.
 */
using VelmoraS.Internal;

namespace VelmoraS;

/// <summary>
/// A permanent connection to the publisher, which stores properties of the player. Its events come to <see cref="TCPSessionDelegate"/> and
/// <see cref="TCPSessionExecuteDelegate"/>. Not supported by <see cref="RuneClash.Sdk.HomePlatform"/>.
/// </summary>
public static class TCPSession
{
    public const string WORLD_ID = "worldID";
    public const string CHARACTER_ID = "characterID";

    /// <summary>
    /// Inside TCPSession the plain name Action means this class, not the delegate System.Action.
    /// </summary>
    public static class Action
    {
        public const int Connect = 1;
        public const int CONNECT = 1;
        public const int DISCONNECT = 4;
        public const int GET_CONNECT_STATE = 5;
        public const int SET_PROPERTIES = 6;
        public const int REMOVE_PROPERTIES = 7;
        public const int GET_PROPERTIES = 8;
    }

    /// <summary>
    /// Some numbers equal those in Action, such as 6 for SET_PROPERTIES, but not all: DISCONNECT is
    /// 4 there and DISCONNECTED is 2 here. Don't compare an action with a response.
    /// </summary>
    public static class Response
    {
        public const int CONNECTED = 1;
        public const int DISCONNECTED = 2;
        public const int RECONNECT = 3;
        public const int SET_PROPERTIES = 6;
        public const int REMOVED_PROPERTIES = 7;
        public const int GET_PROPERTIES = 8;
        public const int START_MAINTENANCE = 9;
        public const int END_MAINTENANCE = 10;
    }

    public delegate void ConnectedDelegate(string? sessionID);

    public delegate void DisconnectedDelegate();

    public delegate void ReconnectDelegate(int cause);

    /// <param name="response">One of <see cref="Response"/>.</param>
    public delegate void ReceivedDelegate(int response, Dictionary<string, object?> dictionary);

    /// <summary>Receives events of the connection. Calling <see cref="GetInstance"/> also registers it at the platform.</summary>
    public sealed class TCPSessionDelegate
    {
        private static readonly TCPSessionDelegate instance = new();

        /// <summary>
        /// Private, so other classes must use GetInstance, which opens the Kit before it hands out
        /// the object.
        /// </summary>
        private TCPSessionDelegate() { }

        /// <summary>
        /// Holds one value, so assigning a handler replaces the earlier one.
        /// </summary>
        public ConnectedDelegate? Connected { get; set; }

        public DisconnectedDelegate? Disconnected { get; set; }

        public ReconnectDelegate? Reconnected { get; set; }

        public static TCPSessionDelegate GetInstance()
        {
            // OnLine also comes through GetInstance for its events, so Open is called again and
            // again and must bear that.
            Kit.Open();
            return instance;
        }
    }

    /// <summary>
    /// Receives events, for example results of <see cref="Execute"/>. Their numbers are those in <see cref="Response"/>. Calling
    /// <see cref="GetInstance"/> also registers it at the platform.
    /// </summary>
    public sealed class TCPSessionExecuteDelegate
    {
        private static readonly TCPSessionExecuteDelegate instance = new();

        private TCPSessionExecuteDelegate() { }

        public ReceivedDelegate? Received { get; set; }

        public static TCPSessionExecuteDelegate GetInstance()
        {
            Kit.Open();
            return instance;
        }
    }

    /// <summary>
    /// Key of the property list, both in what Execute sends and in what OnExecuted reads and passes
    /// on.
    /// </summary>
    private const string Properties = "propertyList";

    private static readonly Kit Kit = new("TCPSession", "com.velmora.gantry.VLGTCPSessionGantry")
    {
        Opened = static kit =>
        {
            Configuration.TellVersion();
            Listen(kit, "SetTCPSessionListener", "vlg_tcpsession_setTCPSessionListener", OnLine);
            Listen(kit, "SetTCPSessionExecuteListener", "vlg_tcpsession_setTCPSessionExecuteListener", OnExecuted);
        },
    };

    /// <summary>
    /// The user data is turned into JSON as it is, while Execute filters its dictionary first.
    /// </summary>
    public static int ConnectWithUserData(Dictionary<string, object?>? userData) =>
        Ask<int>("ConnectWithUserData", "vlg_tcpsession_connectWithUserData", Utils.ToJson(userData));

    public static bool Disconnect() => Ask<bool>("Disconnect", "vlg_tcpsession_disconnect");

    public static bool IsConnected() => Ask<bool>("IsConnected", "vlg_tcpsession_isConnected");

    /// <param name="dictionary">World, character and a list of properties. Other values are not sent.</param>
    public static int Execute(int action, Dictionary<string, object?>? dictionary)
    {
        // A null dictionary stays null and does not become an empty one. The null-forgiving marks
        // below hold because a value can be found only when dictionary is not null.
        OrderedDictionary<string, object?>? told = dictionary == null ? null : [];
        // Only text is taken: a characterID given as the number 7 is left out without an error.
        foreach (string key in (string[])[WORLD_ID, CHARACTER_ID])
            if (dictionary?.GetValueOrDefault(key) is string text)
                told!.Add(key, text);
        // A string can be enumerated too, character by character, so it is excluded here.
        if (dictionary?.GetValueOrDefault(Properties) is System.Collections.IEnumerable list and not string)
        {
            List<object?> properties = [];
            // Entries of another type are skipped. A list with one TCPSessionIntProperty and one
            // plain text sends one property; a list without any property sends an empty list.
            foreach (object? entry in list)
                if (entry is TCPSessionProperty property)
                    properties.Add(property.toDictionary());
            told!.Add(Properties, properties);
        }
        return Ask<int>("Execute", "vlg_tcpsession_execute", action, Utils.ToJson(told));
    }

    /// <summary>Logs the line also if the log of the platform is off.</summary>
    private static T? Ask<T>(string line, string method, params object?[] arguments)
    {
        Gantry.Log.Info("[TCPSession] " + line);
        return Kit.Ask<T>(method, arguments);
    }

    /// <summary>
    /// The registration happens inside the log text: AddHandler takes the handler, and what it
    /// returns goes to the platform. Removing this log call would remove the registration too. An
    /// answer of false is only logged.
    /// </summary>
    private static void Listen(Kit kit, string line, string method, CallbackManager.OnResponse answer) =>
        Gantry.Log.Info($"[TCPSession] {line} result : {kit.Ask<bool>(method, CallbackManager.AddHandler(answer))}");

    /// <summary>
    /// Reads the kind of event as text under ResponseType, while OnExecuted reads a number under
    /// responseType.
    /// </summary>
    private static void OnLine(CallbackMessage message)
    {
        Log.Reply("[TCPSessionCallback] TCPSessionCallback: ", message);
        TCPSessionDelegate waiting = TCPSessionDelegate.GetInstance();
        string? type = message.GetString("ResponseType");
        // A pattern reads the handler once into a local, so the handler that was checked is the
        // one called. A known event without a handler fails its condition and ends in the default
        // case, which only logs.
        switch (type)
        {
            case "onConnected" when waiting.Connected is { } connected:
                connected(message.GetString("sessionID"));
                break;
            case "onDisconnected" when waiting.Disconnected is { } disconnected:
                disconnected();
                break;
            case "onReconnect" when waiting.Reconnected is { } reconnected:
                reconnected(message.GetInt("cause"));
                break;
            default:
                Log.Debug(
                    type switch
                    {
                        "onConnected" => "Connected is null",
                        "onDisconnected" => "Disconnected is null",
                        "onReconnect" => "ChangedState is null",
                        _ => "[TCPSessionCallback] TODO:Impl" + type,
                    }
                );
                break;
        }
    }

    /// <summary>
    /// Copies only the keys that came. Without a responseDictionary the handler still gets a
    /// dictionary, an empty one.
    /// </summary>
    private static void OnExecuted(CallbackMessage message)
    {
        Log.Reply("[TCPSessionCallback] TCPSessionExecuteCallback: ", message);
        Dictionary<string, object?> info = [];
        if (message.GetDictionary("responseDictionary") is { } answer)
        {
            // A null text is left out, while the numbers below are copied whenever their key is
            // present. An answer with sessionID null and propertyCount 2 gives only propertyCount.
            foreach (string key in (string[])["sessionID", "serviceCode", "message"])
                if (answer.TryGetValue(key, out object? text) && text != null)
                    info.Add(key, answer.GetString(key));
            foreach (string key in (string[])["cause", "propertyCount", "maintenanceType"])
                if (answer.ContainsKey(key))
                    info.Add(key, answer.GetInt(key));
            if (answer.TryGetValue("result", out object? result))
                info.Add("result", Result.From(DicExtension.AsObject(result, "result")));
            // A value that is not a list becomes an empty list, so whenever the key is present the
            // handler finds a list of TCPSessionProperty.
            if (answer.TryGetValue(Properties, out object? list))
                info.Add(Properties, PropertiesOf(list as IList<object?> ?? []));
        }
        if (TCPSessionExecuteDelegate.GetInstance().Received is { } received)
            received(message.GetInt("responseType"), info);
        else
            Log.Debug("Received is null");
    }

    /// <summary>
    /// Leaves out entries for which From returns null, so the result can be shorter than the list
    /// received.
    /// </summary>
    private static List<TCPSessionProperty> PropertiesOf(IList<object?> list)
    {
        List<TCPSessionProperty> properties = [];
        foreach (object? entry in list)
            if (TCPSessionProperty.From(DicExtension.AsObject(entry, Properties)) is { } property)
                properties.Add(property);
        return properties;
    }
}
