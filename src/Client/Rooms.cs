// The rooms of the client see each other without further words.
global using RuneClash.App;
global using RuneClash.Battle;
global using RuneClash.Ui;
