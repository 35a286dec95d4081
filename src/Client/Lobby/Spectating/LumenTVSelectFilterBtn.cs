namespace RuneClash.Lobby;

/// <summary>Says which colour is looked for; gone while any will do.</summary>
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
