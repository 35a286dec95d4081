// Global usings for the client, so that its folders can use each other's types.
global using Gantry;
global using K.Logic;
global using RuneClash.Accounts;
global using RuneClash.App;
global using RuneClash.Basics;
global using RuneClash.Battle;
global using RuneClash.Lobby;
global using RuneClash.Media;
global using RuneClash.Net;
global using RuneClash.Shared;
global using RuneClash.Tutorial;
global using RuneClash.Ui;
global using Trellis;
