using System.Globalization;
using K.Utils;
using VelmoraS;

namespace Orvick;

// Reminders, and the player's settings for them.
public partial class VelmoraSDK
{
    public enum LocalPushActiveState
    {
        /// <summary>Not read yet.</summary>
        None,
        On,
        Off,
    }

    /// <summary>
    /// A reminder. Stores the id that the platform has given it, because a platform may keep reminders after the game was closed.
    /// </summary>
    public sealed class LocalPush(int notificationId)
    {
        /// <summary>
        /// The platform gets this number with all reminders, instead of their <see cref="notificationId"/>. It tells them apart by
        /// <see cref="localPushId"/>.
        /// </summary>
        private const int NotificationId = 100;
        private const int Never = -1;

        public int notificationId { get; } = notificationId;

        public int localPushId
        {
            get => Prefs.GetInt(Key, Never);
            private set => Prefs.SetInt(Key, value);
        }

        private string Key => "localpush_" + notificationId.ToString(CultureInfo.InvariantCulture);

        public void SetPush(int sec, string message)
        {
            CancelPush();
            localPushId = VelmoraS.Push.SetLocalNotification(sec, message, NotificationId, null, null);
        }

        public void CancelPush()
        {
            if (localPushId != Never)
                VelmoraS.Push.CancelLocalNotification(localPushId);
        }
    }

    private const int MorningHour = 8;
    private const int NightHour = 22;

    private readonly List<LocalPush> localPushList = [];
    private LocalPushActiveState localPushState;
    private bool enabledNightLocalPush = true;

    /// <summary>Whether a reminder after this time would arrive at night, by the clock of this computer.</summary>
    public static bool IsNightTime(long leftTimeSec) =>
        DateTimeOffset.Now.AddSeconds(leftTimeSec).LocalDateTime.Hour is < MorningHour or >= NightHour;

    public void InitLocalPush(List<int> localpushids)
    {
        localPushList.Clear();
        foreach (int id in localpushids)
            localPushList.Add(new LocalPush(id));
    }

    public LocalPush? GetLocalPush(int id) => localPushList.Find(push => push.notificationId == id);

    /// <summary>
    /// Replaces the former reminder with this id. Does nothing if the player allows no reminders, or if this one would arrive at night and
    /// he allows none then.
    /// </summary>
    public void SetLocalPush(int id, int sec, string message)
    {
        if (localPushState == LocalPushActiveState.None)
            GetAllowPush((_, _, _, _) => Plan());
        else
            Plan();

        void Plan()
        {
            if (localPushState != LocalPushActiveState.Off && (enabledNightLocalPush || !IsNightTime(sec)))
                GetLocalPush(id)?.SetPush(sec, message);
        }
    }

    public void CancelLocalPush(int id) => GetLocalPush(id)?.CancelPush();

    public void CancelLocalPushAll() => CancelLocalPushAll(static _ => true);

    public void CancelLocalPushAll(Func<LocalPush, bool> conditionFunc)
    {
        foreach (LocalPush push in localPushList)
            if (conditionFunc(push))
                push.CancelPush();
    }

    public void GetAllowPush(VelmoraS.Push.GetAllowPushNotificationDelegate? callback) =>
        VelmoraS.Push.GetAllowPushNotification(
            (result, notice, game, nightNotice) =>
            {
                if (result.IsSuccess())
                    SetLocalPushState(game, nightNotice);
                callback?.Invoke(result, notice, game, nightNotice);
            }
        );

    public void SetAllowPush(
        AllowPushNotification notice,
        AllowPushNotification game,
        AllowPushNotification nightNotice,
        VelmoraS.Push.SetAllowPushNotificationDelegate? callback
    ) =>
        VelmoraS.Push.SetAllowPushNotification(
            notice,
            game,
            nightNotice,
            result =>
            {
                if (result.IsSuccess())
                    SetLocalPushState(game, nightNotice);
                callback?.Invoke(result);
            }
        );

    public void SetLocalPushState(AllowPushNotification gamePush, AllowPushNotification night)
    {
        localPushState = gamePush == AllowPushNotification.Off ? LocalPushActiveState.Off : LocalPushActiveState.On;
        if (localPushState == LocalPushActiveState.Off)
            CancelLocalPushAll();
        enabledNightLocalPush = night != AllowPushNotification.Off;
    }
}
