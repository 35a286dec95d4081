/*
 * Declares an abstract class without members, usable only as a base type.
 */
namespace RuneClash.Ui;

public abstract class ListItemBase;
