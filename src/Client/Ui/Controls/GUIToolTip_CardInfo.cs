namespace RuneClash.Ui;

/// <summary>Marks the layouts of tooltips that explain a card.</summary>
public class GUIToolTip_CardInfo : Component;
