/*
 * Lists the HUD kinds of units; an unset field holds None.
 */
namespace RuneClash.Media;

public enum enumUnitHUDType { None, Large, Normal, Small, HR, Tower, Nexus }
