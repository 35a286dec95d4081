global using RuneClash.App;
global using RuneClash.Battle;
global using RuneClash.Ui;
