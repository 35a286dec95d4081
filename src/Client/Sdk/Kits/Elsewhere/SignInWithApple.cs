/*
 * Refuses sign-in requests without contacting a service: a call logs two debug lines and then,
 * before it returns, gives Result.NoSuchChannel to the callback if there is one.
 */
namespace VelmoraS;

/// <summary>Sign-in at another service. The game does not support it, so every call fails at once.</summary>
public static class SignInWithApple
{
    public delegate void AuthenticateDelegate(Result result);

    public delegate void CredentialStateForUserIDDelegate(Result result, int credentialState);

    public const int CHANNEL_CODE = 26;

    /// <summary>
    /// Passed as credentialState beside the failed result, since no state was asked for anywhere.
    /// </summary>
    private const int Unknown = -1;

    public static void Authenticate(AuthenticateDelegate? callback)
    {
        Tell("Authenticate");
        callback?.Invoke(Result.NoSuchChannel);
    }

    public static void GetCredentialStateForUserID(string userID, CredentialStateForUserIDDelegate? callback)
    {
        Tell("GetCredentialStateForUserID");
        callback?.Invoke(Result.NoSuchChannel, Unknown);
    }

    /// <summary>
    /// The scopes are not kept, so RequestedScopes returns null even after this call.
    /// </summary>
    public static void SetRequestedScopes(List<string> scopes) => Tell("SetRequestedScopes");

    public static List<string>? RequestedScopes()
    {
        Tell("RequestedScopes");
        return null;
    }

    public static string? UserID()
    {
        Tell("UserID");
        return null;
    }

    private static void Tell(string operation)
    {
        Log.Debug("[SignInWithApple] " + operation);
        Log.Debug("[SignInWithAppleAndroid] not supported API");
    }
}
