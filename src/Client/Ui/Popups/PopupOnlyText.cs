/*
 * Fills the labels of a text popup in one call and then arranges its table. Each call overwrites
 * all the labels present, so a text that the caller leaves out becomes empty instead of staying
 * from the call before.
 */
namespace RuneClash.Ui;

/// <summary>Explains something in several texts. A layout may leave out any of them.</summary>
public class PopupOnlyText : GUIWindowBase
{
    public UILabel? Label_Title;
    public UILabel? Label_Text1;
    public UILabel? Label_Text2;
    public UILabel? Label_Title3;
    public UILabel? Label_Text3;
    public UILabel? Label_Text4;
    public UILabel? Label_Bottom;

    public Table? Table_Table;

    public void Show(
        string title,
        string text1 = "",
        string text2 = "",
        string title3 = "",
        string text3 = "",
        string text4 = "",
        string bottomText = ""
    )
    {
        Label_Title.Write(title);
        Label_Text1.Write(text1);
        Label_Text2.Write(text2);
        Label_Title3.Write(title3);
        Label_Text3.Write(text3);
        Label_Text4.Write(text4);
        Label_Bottom.Write(bottomText);
        // Must come last, so that the table is arranged with the new texts.
        Table_Table.OrNone()?.Reposition();
    }
}
