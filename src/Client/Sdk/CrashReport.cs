namespace Orvick;

public partial class VelmoraSDK
{
    /// <summary>
    /// Reports exceptions, together with the messages before them ("breadcrumbs"). <see cref="RuneClash.Sdk.HomeCrashes"/> writes the
    /// reports to files on this computer. Can be called on any thread.
    /// </summary>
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
