namespace RuneClash.Ui;

/// <summary>Not used. `src/README.md` explains why unused names stay.</summary>
public class GUIToolTip_CardInfo : Component;
