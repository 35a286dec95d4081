namespace RuneClash.Lobby;

/// <summary>Shows the colour to which the search for a battle is limited. Hidden if any colour will do.</summary>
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
