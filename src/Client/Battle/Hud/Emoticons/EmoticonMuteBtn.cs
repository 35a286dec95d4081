/*
 * Keeps no mute state of its own: clicking flips UserData.Option_Emoticon_Mute and redraws from
 * it, so a change made elsewhere shows here only after the next click or when the button is
 * enabled again.
 */
namespace RuneClash.Battle;

/// <summary>A button that turns the emoticons in battles off or on.</summary>
public sealed class EmoticonMuteBtn : Component
{
    public UIButtonSwitch? Switch_Btn;
    public SceneObject?[] Obj_Mute = [];

    public void RefreshUI()
    {
        bool isMute = UserData.Option_Emoticon_Mute;
        Switch_Btn.OrNone()?.Set(isMute);
        foreach (SceneObject? mark in Obj_Mute)
            mark.Show(isMute);
    }

    [TrellisEventHandler]
    public void OnClick()
    {
        UserData.Option_Emoticon_Mute = !UserData.Option_Emoticon_Mute;
        RefreshUI();
    }

    protected override void HookEnabled() => RefreshUI();
}
