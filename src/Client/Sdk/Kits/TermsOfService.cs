using VelmoraS.Internal;

namespace VelmoraS;

/// <summary>
/// Pages of the publisher's platform with the terms that the player agrees to, and questions about his choices there. All answers go to one
/// listener.
/// </summary>
public static class TermsOfService
{
    public static class Action
    {
        public const int BUY_LIMIT_LEVEL = 1;
        public const int GET_COPPA_STATUS = 2;
    }

    public static class Response
    {
        public const int BUY_LIMIT_LEVEL = 1;
        public const int GET_COPPA_STATUS = 2;
    }

    /// <param name="response">One of <see cref="Response"/>.</param>
    public delegate void ReceivedDelegate(int response, Dictionary<string, object?> dictionary);

    /// <summary>
    /// Receives the answers. <see cref="GetInstance"/> reads <see cref="TERMS_OF_SERVICE"/> to open the kit. The kit then registers the
    /// listener at the platform (see `Opened` below).
    /// </summary>
    public sealed class TermsOfServiceDelegate
    {
        private static readonly TermsOfServiceDelegate instance = new();

        private TermsOfServiceDelegate() { }

        public ReceivedDelegate? Received { get; set; }

        public static TermsOfServiceDelegate GetInstance()
        {
            _ = TERMS_OF_SERVICE;
            return instance;
        }

        internal static void ResponseReceived(int response, Dictionary<string, object?> info)
        {
            if (instance.Received is { } received)
                received(response, info);
            else
                Log.Debug("Received is null");
        }
    }

    private static readonly Kit Kit = new(
        "TermsOfService",
        "com.velmora.gantry.VLGTermsOfServiceGantry",
        "2.2.0.4300.1",
        // methods of the platform that return the numbers of the four pages below, in the same order
        "vlg_terms_of_service_get_terms_of_service",
        "vlg_terms_of_service_get_location_info",
        "vlg_terms_of_service_get_coppa",
        "vlg_terms_of_service_get_buy_limit"
    )
    {
        Opened = static kit => kit.Ask<object>("vlg_terms_of_service_setTermsOfServiceListener", CallbackManager.AddHandler(OnAnswer)),
    };

    public static int TERMS_OF_SERVICE => Kit.Location(0);

    public static int LOCATION_INFO => Kit.Location(1);

    public static int COPPA => Kit.Location(2);

    public static int BUY_LIMIT => Kit.Location(3);

    public static int Execute(int action, Dictionary<string, object?>? dictionary) =>
        Kit.Ask<int>("vlg_terms_of_service_execute", action, Utils.ToJson(dictionary));

    private static void OnAnswer(CallbackMessage message)
    {
        int type = message.GetInt("responseType");
        if (type is not (Response.BUY_LIMIT_LEVEL or Response.GET_COPPA_STATUS))
        {
            Log.Debug($"[TermsOfServiceCallback] TODO:Impl{type}");
            return;
        }
        Log.Debug($"[TermsOfServiceCallback] responseType({type})");
        Dictionary<string, object?> info = [];
        if (message.GetDictionary("responseDictionary") is { } answer)
        {
            if (answer.TryGetValue("result", out object? result))
                info.Add("result", Result.From(DicExtension.AsObject(result, "result")));
            string key = type == Response.BUY_LIMIT_LEVEL ? "buyLimitLevel" : "coppaStatus";
            if (answer.ContainsKey(key))
                info.Add(key, answer.GetInt(key));
        }
        TermsOfServiceDelegate.ResponseReceived(type, info);
    }
}
