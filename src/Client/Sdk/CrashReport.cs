namespace Orvick;

public partial class VelmoraSDK
{
    /// <summary>Sends log lines and exceptions to the publisher's crash reporter. Can be called on any thread.</summary>
    public static class CrashReport
    {
        public static void Initialize() => VLCrash.Init(GameCode);

        public static void SetUserKey(string userKey) => VLCrash.SetUserKey(userKey);

        public static void Log(string msg) => VLCrash.LeaveBreadcrumb(msg);

        public static void Error(string msg) => VLCrash.LeaveBreadcrumb(msg);

        public static void Exception(Exception e)
        {
            VLCrash.LeaveBreadcrumb(e.ToString());
            VLCrash.LeaveBreadcrumb(e.StackTrace ?? "");
            VLCrash.LogHandledException(e);
        }
    }
}
