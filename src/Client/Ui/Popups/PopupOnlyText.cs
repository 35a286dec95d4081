namespace RuneClash.Ui;

/// <summary>Explains something in up to six pieces of text; a layout may lack any of them.</summary>
public class PopupOnlyText : GUIWindowBase
{
    public UILabel? Label_Title, Label_Text1, Label_Text2, Label_Title3, Label_Text3, Label_Text4, Label_Bottom;

    public Table? Table_Table;

    public void Show(string title, string text1 = "", string text2 = "", string title3 = "", string text3 = "", string text4 = "", string bottomText = "")
    {
        PopupParts.Write(Label_Title, title);
        PopupParts.Write(Label_Text1, text1);
        PopupParts.Write(Label_Text2, text2);
        PopupParts.Write(Label_Title3, title3);
        PopupParts.Write(Label_Text3, text3);
        PopupParts.Write(Label_Text4, text4);
        PopupParts.Write(Label_Bottom, bottomText);
        Table_Table.OrNone()?.Reposition();
    }
}
