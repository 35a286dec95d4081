/*
 * Holds the numbers and texts of the test protocol; `HomeAgent` passes the `kind` of a message on
 * unchanged, so test programs have to send these numbers.
 */
namespace Quillet.Helpers;

/// <summary>Constants that the test agent and the game share.</summary>
public static class Constants
{
    // kinds of messages
    public const int QUILLET_SDK_MESSAGE = 0;
    public const int QUILLET_CUSTOM_SYNC_MESSAGE = 1;
    public const int QUILLET_DYNAMIC_SDK_MESSAGE = 2;
    public const int QUILLET_CUSTOM_ASYNC_MESSAGE = 3;
    public const int QUILLET_CUSTOM_ASYNC_HEALTH_CHECK_MESSAGE = 4;

    // answers
    public const string QUILLET_TYPE_ERROR_MESSAGE = "Invalid message type";
    public const string QUILLET_PARAMETER_ERROR_MESSAGE = "Invalid parameter";
    public const string QUILLET_EMPTY_MESSAGE = "There is no implementation";
    /// <summary>
    /// Ends with a separator, so details can follow.
    /// </summary>
    public const string QUILLET_EXCEPTION_MESSAGE = "Exception occurred in onMessage - ";

    public const int TIME_OUT = 5000;
    /// <summary>
    /// Constants are compiled into their users, so other assemblies need a rebuild after a change.
    /// </summary>
    public const string VERSION = "1.3.1";
}
