using System.Globalization;
using K.HTTP;
using K.Template;
using RuneClash.Sdk;

namespace RuneClash.App;

/// <summary>Receives messages from the device: answers to requests for permissions, and links to the game.</summary>
public sealed class NativePluginCallback : SingletonHideInstance<NativePluginCallback>, IReceiver
{
    public sealed class PermissionResult
    {
        public string permission = "";
        public int error;
    }

    private const float ToastTime = 2;
    private const int LongestTag = 32;

    private NativePermission? eventReceiver;

    public void SetEventReceiver(NativePermission listener) => eventReceiver = listener;

    public void Receive(string operation, string text)
    {
        if (operation == nameof(OnRequestPermission))
            OnRequestPermission(text);
        else if (operation == nameof(OnApplicationOpenURL))
            OnApplicationOpenURL(text);
    }

    public void OnRequestPermission(string json)
    {
        if (JsonFields.FromJson<PermissionResult>(json) is not { } answer)
            return;
        if (answer.permission is NativePlugin.Camera or NativePlugin.FineLocation or NativePlugin.CoarseLocation)
            eventReceiver.OrNone()?.OnRequestResult(answer.error == 0 ? NativePermission.Result.Success : NativePermission.Result.Fail);
    }

    /// <summary>
    /// Raised for a link that invites the player to a team, unless he is in one already. Gets the tag of the team and the token of the
    /// invitation.
    /// </summary>
    public event Action<string, string>? TeamInvited;

    /// <summary>
    /// Handles a link with an invitation. Anybody can create such a link, so it adds a friend only after the player has agreed. It is
    /// ignored outside of the lobby, and during a lesson, because a lesson can lock other windows.
    /// </summary>
    public void OnApplicationOpenURL(string url)
    {
        if (
            !MainSystem.IsLobby
            || Lessons.IsRunning
            || ShareLink.ParseLink(url) is not { } invitation
            || !CanBeAskedAbout(invitation.tag)
            || IsOwn(invitation.tag)
        )
            return;
        if (invitation is ShareLink.ParseFriendInvite friend)
            MainSystem.GUIMgr.ShowPopupOkCancel(
                StringTable.GetFormat("PLATFORM_ADD_FRIEND", friend.tag),
                () => AddFriend(friend, url),
                null
            );
        else if (invitation is ShareLink.ParseFriendTeam team && MainSystem.userData.PlayerTeam == null)
            TeamInvited?.Invoke(team.tag, team.token);
    }

    /// <summary>
    /// Whether the question to the player can contain this tag. A long tag or one with colour codes could hide the rest of the question.
    /// </summary>
    private static bool CanBeAskedAbout(string tag) => tag.Length is > 0 and <= LongestTag && tag.All(IsAllowed);

    private static bool IsAllowed(char letter) =>
        char.IsLetterOrDigit(letter)
        || letter is '#' or '-' or '_'
        || char.GetUnicodeCategory(letter)
            is UnicodeCategory.NonSpacingMark
                or UnicodeCategory.SpacingCombiningMark
                or UnicodeCategory.SpaceSeparator;

    /// <summary>
    /// Whether this is the player's own tag. The game also finds links in the clipboard, and the one that he has shared may still be there.
    /// </summary>
    private static bool IsOwn(string tag) => tag.EndsWith($"#{MainSystem.userId}", StringComparison.Ordinal);

    private static void AddFriend(ShareLink.ParseFriendInvite invitation, string link)
    {
        // Clear the clipboard. Otherwise other clients on this computer would find the link there and ask their players, too.
        if (Clipboard.Text.Contains(link, StringComparison.Ordinal))
            NativePlugin.instance.CopyClipboard("");
        MainSystem.HttpClient!.send<FriendAddResponse>(new FriendAddRequest(invitation.tag, invitation.token), Tell, static _ => { });
    }

    private static bool Tell(FriendAddResponse reply)
    {
        MainSystem.ShowCenterToast(
            reply.friend == null
                ? StringTable.Get("FRIEND_MSG_FRIEND_ALREADY")
                : StringTable.GetFormat("TXT_FRIEND_ACCEPTED", reply.friend.nick),
            attachMouseY: false,
            ToastTime
        );
        return true;
    }
}
