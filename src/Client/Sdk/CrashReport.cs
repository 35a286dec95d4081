using System;

namespace Orvick;

public partial class VelmoraSDK
{
    /// <summary>Breadcrumbs and reports for the publisher's crash reporter. Any thread.</summary>
    public static class CrashReport
    {
        public static void Initialize() { }

        public static void Log(string msg) { }

        public static void Error(string msg) { }

        public static void Exception(Exception e) { }
    }
}
