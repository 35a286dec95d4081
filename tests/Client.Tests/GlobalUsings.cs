global using RuneClash.Accounts;
global using RuneClash.App;
global using RuneClash.Battle;
global using RuneClash.Lobby;
global using RuneClash.Media;
global using RuneClash.Ui;
