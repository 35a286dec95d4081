/*
 * Starts the game against a server closed for maintenance, and checks that its reason is shown and
 * that OK leads back to the title and a new attempt.
 */
using Trellis;

namespace RuneClash.Tests;

/// <summary>The message that a player reads during maintenance.</summary>
public sealed class ClosedServerTests : ServerTest
{
    /// <summary>
    /// The braces must reach the player unchanged, so `{felt}` must not be taken for a placeholder.
    /// </summary>
    private const string Reason = "New {felt} for the table. Back at nine.";

    [Fact]
    public void During_maintenance_the_player_is_told_why_and_can_try_again()
    {
        Begin();
        Until(static () => MainSystem.GUIMgr.IsShow<GUIWindow_PopupOk>());
        Assert.Equal(Reason, MainSystem.GUIMgr.GetUI<GUIWindow_PopupOk>()!.GetUI<PopupOk>()!.lb_msg!.text);
        Press<GUIWindow_PopupOk, PopupOk>(static popup => popup.OnClickOk());
        Until(static () => MainSystem.CurScene == SceneEnum.Logo);
        Until(static () => MainSystem.GUIMgr.IsShow<GUIWindow_PopupOk>());
        Assert.False(Player.IsLogined);
    }

    private protected override void Prepare(HomeSettings settings) => settings.closed = Reason;
}
