namespace RuneClash.Lobby;

/// <summary>
/// Shows the colour that the player has chosen for Lumen TV. The search then finds only battles with a Herald of this colour. Hidden if he
/// has chosen all colours.
/// </summary>
public class LumenTVSelectFilterBtn : Component
{
    public UISprite? icon;
    public UILabel? label;
    public Table? table;

    public void RefreshUI()
    {
        enumCardColor color = MainSystem.userData.GetLumenTV_Heralds();
        Obj.SetActive(color != enumCardColor.ALL);
        if (color == enumCardColor.ALL)
            return;
        Pictures.ShowColor(icon, color);
        label.Say("TXT_LUMEN_TV_FILTER_SELECT", StringTable.Get(color.ColorToStringKey()));
        table.OrNone()?.Reposition();
    }
}
