/*
 * Tests the checks that look for faults in the content, and parts of the code that packs and
 * completes it. A test that needs a fault or a special case first changes files in `copy`, then
 * runs a check, a packer or a content kind on them and compares what comes back. The changes must
 * come before the run, because the files are what the run reads. Other tests need no change: they
 * use the repository's own content folder, the loaded game data, or text written in the test.
 */
using System.IO;
using K.Logic;
using RuneClash.ContentTool.Checks;
using RuneClash.ContentTool.Figurines;
using RuneClash.ContentTool.Packing;
using RuneClash.ContentTool.Previews;
using RuneClash.ContentTool.Tables;
using RuneClash.ContentTool.Views;
using Xunit;

namespace RuneClash.ContentTool.Tests.Checks;

public sealed class ContentCheckTests : IDisposable
{
    /// <summary>
    /// xUnit makes a new instance of this class for each fact and for each row of a theory, so each
    /// of them begins with a new copy, even if it doesn't use it. A test may therefore spoil files
    /// here without putting them back, and the order in which the tests run doesn't matter.
    /// </summary>
    private readonly ContentCopy copy = new();

    /// <summary>
    /// xUnit calls this after each test, also after one that failed, so the tests don't have to
    /// clean up the copy themselves.
    /// </summary>
    public void Dispose() => copy.Dispose();

    /// <summary>
    /// This runs on the repository's own folder and not on the copy. When it fails, look at it
    /// first: tests below expect an exact set of findings after their own changes, so a fault that
    /// is already in the content can make them fail as well.
    /// </summary>
    [Fact]
    public void The_content_of_the_game_has_no_faults() => Assert.Empty(ContentCheck.Run(ContentFolder.FindRepositoryFolder("content")));

    [Fact]
    public void All_files_that_a_new_kind_of_ability_needs_are_named()
    {
        // The cast gives a number as an ability without adding a member to the enum. The last
        // argument stands for source code with a case label, and the label in it is for
        // NEW_KIND_OF_OTHER. That name begins with NEW_KIND, so a search for the bare beginning
        // would find it and wrongly take the new kind as handled. The check has to compare the
        // whole name.
        string[] missing = [.. AbilityKindCheck.MissingFor((enumAbility)9999, "NEW_KIND", "case enumAbility.NEW_KIND_OF_OTHER:")];
        // The order counts: each name is compared with the message at the same position, so the
        // check must report the places in this sequence. A further place that a new kind of
        // ability needs must be added here at the position where the check reports it.
        string[] places = ["Unit.ImmediateAbility.cs", "AbilityNeeds.cs", "StateRule.cs", "ScoreTables.cs"];
        // `Zip` below stops at the end of the shorter list, so a missing or surplus message would
        // go unnoticed there. Comparing the lengths first rules that out.
        Assert.Equal(places.Length, missing.Length);
        Assert.All(places.Zip(missing), static pair => Assert.Contains(pair.First, pair.Second, StringComparison.Ordinal));
        // The counterpart: a kind that has its case label and its entries in the other places must
        // give no message. Without this line, a check that complains about each kind would pass,
        // too.
        Assert.Empty(AbilityKindCheck.MissingFor(enumAbility.STUN, "STUN", "case enumAbility.STUN:"));
    }

    /// <summary>
    /// Each row breaks a step in another way. In the first there is only a number and nothing to
    /// do, and in the second the number at the start is a word. The last two name an action but
    /// leave it incomplete: a proper step, such as `5 own 2401 -6 6`, has two numbers after the
    /// card.
    /// </summary>
    [Theory]
    [InlineData("5")]
    [InlineData("x end")]
    [InlineData("0 own it 0")]
    [InlineData("0 skill it 0")]
    public void A_wrong_step_in_the_script_of_a_card_preview_is_named(string step)
    {
        // A bad script makes `Read` throw instead of returning a finding. `Assert.Throws` accepts
        // just this type of exception and none derived from it, so an error such as a failed
        // number conversion would not pass as the answer.
        ContentFault fault = Assert.Throws<ContentFault>(() => PreviewScript.Read("previews.txt", [$"creature: {step}"]));
        // The message must quote the step as it was written, without the `creature:` before it, so
        // that its author can search for it in the script.
        Assert.Contains($"\"{step}\" is no step", fault.Message, StringComparison.Ordinal);
    }

    /// <summary>
    /// Each entry of `faults` replaces the text `From` in a file by `To`. The check must then report a line that contains `Told`. One run
    /// reports each fault exactly once, with its file, and often with its line, the wrong value and the most similar valid one.
    /// </summary>
    [Fact]
    public void One_run_reports_faults_of_every_kind()
    {
        (string File, string From, string To, string Told)[] faults =
        [
            ("tables/card.csv", "UNLOCK_RANK", "UNLOCK_RNK", ":1: 'UNLOCK_RNK': there is no such column; did you mean 'UNLOCK_RANK'?"),
            (
                "tables/card.csv",
                ",card_1101,",
                ",card_110,",
                ":2: CARD_IMAGE 'card_110': there is no such picture in art/ui/atlas/Ui_Card_01; did you mean 'card_1101'?"
            ),
            ("tables/card.csv", "\n2101,", "\n \n2101,", "CARD_ID ' ': this row has 1 cells, but the table has 21 columns"),
            (
                "tables/card_portrait.csv",
                ",1503_left,",
                ",1503_lft,",
                "LOADING_HR_LEFT '1503_lft': there is no such file in art/ui/bg/Loading_HR; did you mean '1503_left'?"
            ),
            ("tables/card_portrait.csv", ",110_90_130,", ",110_900_130,", "LOBBY_COLOR '110_900_130': must be red, green and blue from 0"),
            (
                "tables/map.csv",
                ",plane_2,",
                ",plane_9,",
                "BASE_PREFAB 'plane_9': no map in models/maps has this number in its planes; did you mean 'plane_"
            ),
            (
                "trees/previews.txt",
                "\nspell: ",
                "\nspel: ",
                ": 'spel': there is no such card, kind of card or board; did you mean 'spell'?"
            ),
            ("trees/previews.txt", "5 own 2401 -6 6;", "5 own 2400 -6 6;", ": '2400': there is no such card; the nearest is 2401"),
            ("trees/previews.txt", "phase PREVIEW_SKILL;", "phase PREVIEW_SKIL;", ": phase 'PREVIEW_SKIL': has no text in strings/en"),
            ("tables/map.csv", ",board\n", ",bord\n", "PREVIEW_NAME 'bord': trees/previews.txt has no preview of this name"),
            (
                "tables/map.csv",
                "\n1,1,1,1,MAP_NAME_1,3101,",
                "\n1,1,1,1,MAP_NAME_1,3111,",
                "MAIN_GUARDIAN_CARD_ID '3111': this tower is not in levels/level1.json"
            ),
            (
                "tables/tier.csv",
                "sound/BGM/battle_glass,",
                "sound/BGM/battle-glass,",
                "'sound/BGM/battle-glass': there is no such sound; did you mean 'sound/BGM/battle_glass'?"
            ),
            ("tables/hr_skin.csv", "\n1102,1102,", "\n1102,1192,", "REPLACE_CARD_ID '1192': card_portrait has no such row"),
            ("tables/tier_title.csv", "\n100,1,43,", "\n100,1,430,", "REWARD_VALUE '430': player_icon has no such row"),
            (
                "tables/loading_tip.csv",
                "\n1,2,2,2,",
                "\n1,2,2,12,",
                "LOADING_TIP_ID '12': there is no layouts/ui/loading_tip/HrInfo_12.json"
            ),
            ("tables/card_upgrade_cost.csv", "\n1,10,", "\n1,11,", "LEVEL '11': the level before it is missing"),
            ("tables/deck_default.csv", "\n2,2,1201,", "\n2,5,1201,", "SLOT_ID '2': is missing: new players would not get this deck"),
            ("tables/contentLock.csv", "\n2,2,", "\n2,3,", "TYPE '2': is missing: LumenPass would stay locked forever"),
            (
                "tables/outgame_config.csv",
                "ICON,gem\n",
                "ICON,gm\n",
                "VALUE 'gm': there is no such picture in art/ui/atlas/Ui_Reward; did you mean 'gem'?"
            ),
            ("tables/training.csv", ",2,2102,6,", ",2,2192,6,", "REWARD_VALUE '2192': card has no such row"),
            ("tables/tutorial_reward.csv", "\n2,1,", "\n2,91,", "TUTORIAL_ID '91': tutorial has no such row"),
            ("tables/tutorial_script.csv", "LESSON_LINE_1,0,312,", "LESSON_LINE_1,0,312,one", "VOICE 'one': there is no such sound"),
            (
                "tables/event_calendar.csv",
                "\n2,208,",
                "\n2,230,",
                "START '230': must be a month and a day that every year has, such as 1220"
            ),
            (
                "tables/random_box_composition.csv",
                "\n4,2000001,7,",
                "\n4,2000001,8,",
                "RANK '8': this box already has a row for this rank, so this one is never used"
            ),
            (
                "tables/coupon.csv",
                "\n1,WARMSAUCER,",
                "\n3,WARMSAUCER,1,1100000,9\n1,WARMSAUCER,",
                "CODE 'WARMSAUCER': another coupon has this code"
            ),
            ("tables/mode_config.csv", "\n202,202,", "\n202,204,", "MODE_ID '204': must be 201, 202, 203, 252, and the same as EVENT_ID"),
            ("tables/mode_timetable.csv", "\n3,2,201,1,", "\n3,2,201,8,", "FIRST_DAY '8': must lie between 1 and 7"),
            (
                "tables/team_mission_tier.csv",
                "\n3,1,",
                "\n3,4,",
                "GROUP_ID '4': no team_mission uses this group of steps; the nearest is 3"
            ),
            ("tables/country.csv", "\n3,MX,", "\n3,MEX,", "COUNTRY_CODE 'MEX': there is no such country"),
            ("tables/server_config.csv", "ai_group_id,1", "ai_group_id,7", "VALUE '7': ai_info_training has no such AI_GROUP_ID"),
            ("tables/house_player.csv", ",1201,1203,", ",1201,1303,", "HR_SKIN_ID '1303': is no costume of Herald 1201"),
            ("tables/house_player.csv", "Old Bramble", "Old Br\uFFFDmble", ":2: is not saved as UTF-8"),
            ("tables/unit.csv", "210101,UNIT_210101,", "210101,UNIT_21010,", "UNIT_NAME 'UNIT_21010': has no text"),
            ("tables/unit.csv", "UNIT_21010,0,2,", "UNIT_21010,0,12,", "UNIT_TYPE '12': is no known value; there are"),
            (
                "tables/unit.csv",
                ",doorstep-warden,",
                ",dorstep-warden,",
                "MODEL 'dorstep-warden': no figure has this name; did you mean 'doorstep-warden'?"
            ),
            ("tables/skill.csv", "\n22021,1,5,", "\n22021,1,far,", "RANGE 'far': must be a number"),
            (
                "tables/skill.csv",
                "\n11011,1,1.6,2,2,1,3,0,0.8,0,0,attack,0,0,",
                "\n11011,1,1.6,2,2,1,3,0,0.8,0,0,attack,0,1,",
                "SKILL_ID '11011': strings/en has no text for HERALD_SKILL_11011 and HERALD_SKILL_DESC_11011"
            ),
            ("tables/skill.csv", ",aura,0,0,600000,1000,", ",aura,0,0,600000,0,", "AURA_TICK '0': must not be 0: the aura would act in"),
            ("tables/skill.csv", ",ram,", ",rma,", "MOTION_ID 'rma': rivet-ram has no such action; did you mean 'ram'?"),
            ("tables/upgrade.csv", "2101,210101,", "2101,210191,", ":2: UNIT_ID '210191': unit has no such row; the nearest is 210201"),
            (
                "tables/upgrade.csv",
                "\n2103,",
                "\n2103,210301,1,0,0,0,0\n2103,",
                ":5: CARD_ID, LEVEL, X_MANA_COST '2103, 1, 0': is already in line 4"
            ),
            ("tables/formation.csv", "\n1,", "\n1,,", ":2: FORMATION_ID '1': this row has 5 cells, but the table has 4 columns"),
            ("tables/formation.csv", "45-54-56", "45-5x-56", "FORMATION_STR '45-5x-56': '5x' is no position"),
            ("tables/upgrade.csv", "2501,250101,1,0,4,", "2501,250101,1,0,14,", "CARD_ID '2501': has no row for X_MANA_COST 4"),
            ("tables/deck_default.csv", "1101,2101,", "1101,2401,", "CARD_ID_1 '2401': shares no colour with Herald 1101"),
            ("tables/game_config.csv", "\nMAX_MANA,", "\nMAX_MNA,", "KEY 'MAX_MNA': there is no such setting; did you mean 'MAX_MANA'?"),
            (
                "tables/game_config.csv",
                "\nMAXIMUM_FRIENDS_COUNT,30",
                "\nMAXIMUM_FRIENDS_COUNT,40",
                "VALUE '40': MAXIMUM_FRIENDS_COUNT must be 30, as friends_count_max is in server_config"
            ),
            (
                "tables/game_config.csv",
                "\nSCALE_X,10001",
                "\nSCALE_X,10009",
                "VALUE '10009': SCALE_X must name a row of json_curve; the nearest is 10003"
            ),
            (
                "tables/game_config.csv",
                ",TOWER_Idle",
                ",TOWR_Idle",
                "VALUE 'TOWR_Idle': USE_SERIES_ACTION_CONDITION must look like TOWER_Idle"
            ),
            (
                "tables/game_config.csv",
                ",HR_SKILL\n",
                ",HR_SKIL\n",
                "VALUE 'HR_SKIL': common_signal.json has no such action; did you mean 'HR_SKILL'?"
            ),
            (
                "tables/random_box_composition.csv",
                "\n1,2000001,10,105,",
                "\n1,2000001,10,1050,",
                ":2: GOLD_MAX '185': must not be below GOLD_MIN"
            ),
            (
                "tables/random_box_composition.csv",
                "\n2,2000001,9,",
                "\n2,2000001,99,",
                ":3: RANK '99': tier_rank has no such row; the nearest is 10"
            ),
            (
                "tables/random_box_composition.csv",
                ",7500,2400,0",
                ",75000,2400,0",
                ":2: COMMON_BONUS_RATIO '75000': must lie between 0 and 10000"
            ),
            (
                "tables/random_box_info.csv",
                ",RewardBox_Arena_02,",
                ",RewardBox_Arena_2,",
                "PREFAB_NAME_2D 'RewardBox_Arena_2': there is no sound for such a box"
            ),
            (
                "tables/random_box_info.csv",
                ",RewardBox_Arena_01,,0,1,1",
                ",RewardBox_Arena_01,,0,1,0",
                "ITEM_DIVIDED_COUNT '0': must lie between 1 and 10"
            ),
            (
                "tables/random_box_info.csv",
                ",box_4,BOX_DESC_GOLD",
                ",gem,BOX_DESC_GOLD",
                "IMAGE 'gem': there is no picture 'gem_open' for the open box"
            ),
            ("tables/coupon.csv", ",SPARELANTERN,", ",Spare Lantern,", "CODE 'Spare Lantern': must consist of capital letters and digits"),
            ("tables/coupon.csv", ",1,1100000,", ",1,110000,", "REWARD_VALUE '110000': item has no such row; the nearest is 1100000"),
            ("tables/charged_item.csv", "\n1400004,", "\n1400005,", ": ID '1400004': is missing, but the game or its server needs it"),
            (
                "tables/shop_package.csv",
                ",gold2,1,1100000,1000,",
                ",gold2,11,2100301,1000,",
                "rewardValue '2100301': shop_package_item has no row for this package: it would be empty"
            ),
            (
                "tables/shop_package.csv",
                ",skin_1102,8,1102,1,1,0,0,",
                ",skin_1102,8,1102,1,1,0,5,",
                "rankCondition '5': must be 0: only Heralds, packages and pass points can require a rank"
            ),
            (
                "tables/shop_package.csv",
                "\n2101201,0,4,1100100,",
                "\n2101201,0,4,1100000,",
                "priceItemTableItemCode '1100000': must be 1100100: the game always asks for gems here"
            ),
            (
                "tables/shop_package_item.csv",
                "2101702,10,2000003,1",
                "2101702,5,3,1",
                ":2: REWARD_TYPE '5': the server can't give rewards of this type"
            ),
            ("tables/json_curve.csv", "hit_low", "hit_lo", ":3: PATH 'hit_lo': there is no such file in curves; did you mean 'hit_low'?"),
            (
                "signals/slag-mortar_signal.json",
                "\"destroySkillID\": 24055",
                "\"destroySkillID\": 24068",
                "destroySkillID '24068': this skill has a fixed amount, which does not grow with the card's level; use a share "
                    + "of the attack instead"
            ),
            (
                "signals/moth-widow_signal.json",
                "\"aniName\": \"attack\"",
                "\"aniName\": \"atack\"",
                "aniName 'atack': there is no such action; did you mean 'attack'?"
            ),
            (
                "signals/sleet-glazier_signal.json",
                "models/shot-pane",
                "models/shot-pain",
                "'models/shot-pain': no figure has this name; did you mean 'models/shot-pane'?"
            ),
            (
                "trees/judge.json",
                "\"fieldcheck\"",
                "\"fieldchek\"",
                "'fieldchek': there is no such kind of node; did you mean 'fieldcheck'?"
            ),
            ("trees/2406.json", "[1]", "[7]", "node 2, parentIds '7': no node has this id; the nearest is 5"),
            (
                "lessons/box.json",
                "\"LESSON_BOX_1\"",
                "\"LESON_BOX_1\"",
                "text 'LESON_BOX_1': has no text in strings/en; did you mean 'LESSON_BOX_1'?"
            ),
            ("lessons/acorn-squire.json", "\"value_key\": \"second\"", "\"value_key\": \"secnd\"", "no setvalue sets it; did you mean"),
            (
                "lessons/arena.json",
                "\"objectName\": \"Arena_Enter\"",
                "\"objectName\": \"Arena_Entr\"",
                "objectName 'Arena_Entr': there is no such object; did you mean 'Arena_Enter'?"
            ),
            (
                "lessons/aunt-poultice.json",
                "\"objectName\": \"warden\"",
                "\"objectName\": \"wardn\"",
                "objectName 'wardn': there is no such object; did you mean 'warden'?"
            ),
            (
                "lessons/first_battle.json",
                "\"value_Name\": \"spotZ\"",
                "\"value_Name\": \"sptZ\"",
                "'sptZ': nothing sets this value; did you mean 'spotZ'?"
            ),
            ("lessons/deck.json", "\"nodeId\": 6,", "\"nodeId\": 6, \"nodeId\": 6,", ": 'nodeId': appears twice in the same object"),
            (
                "lessons/upgrade.json",
                "\"type\": 1006",
                "\"type\": 1000",
                "type '1000': the game never reports this, so the lesson would wait forever"
            ),
            ("trees/2201.json", "}", "", ": can't be read as JSON: "),
            ("signals/mole-surveyor_signal.json", "\"projectileType\"", "\"projectileTyp\"", "did you mean 'projectileType'?"),
            (
                "signals/goose_signal.json",
                "\"chestPositionY\"",
                "\"chestPositonY\"",
                "'chestPositonY': there is no such member; did you mean 'chestPositionY'?"
            ),
            (
                "signals/goose_signal.json",
                "\"actionName\": \"summon\"",
                "\"actionName\": \"sumon\"",
                "actionName 'sumon': nothing plays this action; did you mean 'summon'?"
            ),
            ("signals/thimble-watch_signal.json", "\"frame\": 8", "\"frame\": 80", "frame '80': the action 'attack' has only 18 frames"),
            ("tables/game_config.csv", "\nMANA_REGEN,", "\nMANA_REGEN,-", "VALUE '-"),
            ("tables/tier_rank.csv", "\n1,1,1,0,0,1,", "\n1,1,1,0,0,99,", "GUARDIAN_LEVEL '99': must be a level from 1 to"),
            (
                "tables/rank_reward.csv",
                ",rays_embers",
                ",rays_amber",
                "TIER_FX_BACK 'rays_amber': there is no such file in layouts/fx/ui_layer_fx/lobby/tier_fx; did you mean 'rays_embers'?"
            ),
            (
                "tables/rank_reward.csv",
                "\n6,2,6,800,",
                "\n6,2,6,850,",
                "RANK_POINT '850': must be 800, where this rank begins in tier_rank"
            ),
            ("tables/rank_point_reward.csv", "\n4,1,40,1,", "\n4,1,40,21,", "REWARD_TYPE '21': is no known value"),
            (
                "tables/pass_season.csv",
                "\n2,2,4800,2000099,",
                "\n2,2,4800,2000098,",
                "bonusMatchReward '2000098': random_box_info has no such row"
            ),
            ("tables/pass_banner_info.csv", "\n7,2,", "\n77,2,", "PASS_REWARD_GROUP_ID '77': no season has this pass"),
            ("tables/attendance.csv", "\n301,4,", "\n301,14,", "DAY '14': must be 4"),
            (
                "tables/letter.csv",
                "\n47,7,3,",
                "\n47,7,30,",
                "VALUE '30': event_calendar has no such row: players would never get this letter"
            ),
            ("signals/common_signal.json", "{", "", ": can't be read as JSON: "),
            (
                "models/recipes/slag-mortar.json",
                "\"skill\": \"mortar_shot\"",
                "\"skil\": \"mortar_shot\"",
                "sounds 'skil': slag-mortar has no such action; did you mean 'skill'?"
            ),
            (
                "models/recipes/wick-rat.json",
                "\"attack\": \"",
                "\"atack\": \"",
                "clips 'atack': wick-rat has no such action; did you mean 'attack'?"
            ),
            ("models/recipes/mole-surveyor.json", "\"hand\"", "\"hnd\"", "nodes 'hnd': the game uses no such node; did you mean 'hand'?"),
            ("models/recipes/rivet-ram.json", "2403", "2493", ":1: card '2493': there is no such card or unit"),
            ("models/clips.json", "\"frames\"", "\"frmes\"", "'frmes': there is no such member; did you mean 'frames'?"),
            (
                "models/clips.json",
                "\"bell.turn\": [[0, 0, 0, 0], [5, 46,",
                "\"bel.turn\": [[0, 0, 0, 0], [5, 46,",
                "clips, blow.toll 'bel.turn': no figure has this part; did you mean 'bell'?"
            ),
            ("models/clips.json", "\"idle\": {", "\"idel\": {", "clips 'idel': nothing plays this clip; did you mean 'idle'?"),
            ("models/clips.json", "\"run.hop\"", "\"run.hpo\"", "clips 'run.hpo': no figure moves in this way; did you mean 'hop'?"),
            (
                "models/clips.json",
                "\"lobby.bells\"",
                "\"lobby.dance\": { \"tracks\": {} }, \"lobby.bells\"",
                "clips 'lobby.dance': nothing plays this clip"
            ),
            (
                "models/maps/kiln-yards.json",
                "\"soil\": \"Lava\"",
                "\"soil\": \"Lafa\"",
                "soil 'Lafa': there is no such ground; did you mean 'Lava'?"
            ),
            (
                "models/maps/moonmill-ponds.json",
                "@models/live-sails\", -11.5",
                "@models/life-sails\", -11.5",
                "life 'models/life-sails': there is no such asset; did you mean 'models/live-sails'?"
            ),
            (
                "models/maps/saucer-green.json",
                "\"planes\": [1, 5]",
                "\"planes\": [1, 5, 2]",
                "planes '2': is already in moonmill-ponds.json"
            ),
            ("models/maps/kiln-yards.json", "\"paint\": \"#a88a72\"", "\"paint\": \"#a88a7x\"", "'#a88a7x' is no colour"),
            (
                "models/effects.json",
                "\"dig\": { \"life\": 2.1",
                "\"dig\": { \"life\": 1.7",
                "effects 'dig': its particles need a 'life' of 2.06"
            ),
            ("models/effects.json", "\"fff3b0\"", "\"fff3b\"", "effect 'daze': 'fff3b' is no colour"),
            (
                "models/recipes/glass-hen.json",
                "\"move\": \"hop\"",
                "\"move\": \"hpp\"",
                "move 'hpp': there are no clips for this way of moving"
            ),
            (
                "models/recipes/kettle-drummer.json",
                "kettle_beat",
                "ketle_beat",
                "sounds, aura 'ketle_beat': there is no such sound; did you mean 'kettle_beat'?"
            ),
            (
                "models/recipes/acorn-squire.json",
                "\"thrust\"",
                "\"thurst\"",
                "effects, attack 'thurst': there is no such effect; did you mean 'thrust'?"
            ),
            ("models/effects.json", "\n    \"hit\": {", "\n    \"hti\": {", "effects 'hti': nothing uses this effect"),
            ("models/maps/kiln-yards.json", "\"#b59679\"", "\"#b59\"", "'#b59' is no colour; write six hexadecimal digits"),
            ("models/maps/saucer-green.json", "\"wide\"", "\"wid\"", "'wid': there is no such member; did you mean 'wide'?"),
            ("models/effects.json", "\"quality\": \"high\"", "\"quality\": \"hi\"", "'quality' is 'hi'; did you mean 'high'?"),
            ("models/effects.json", "\"from\": \"ball\"", "\"from\": \"bal\"", "'from' is 'bal'; did you mean 'ball'?"),
            (
                "models/effects.json",
                "\"quality\": \"high\", \"sprite\": \"bit2\"",
                "\"quality\": \"high\", \"sprite\": \"bti2\"",
                "effect 'arrive': no sprite 'bti2'"
            ),
            ("models/recipes/moth-widow.json", "\"color\"", "\"colour\"", "'colour': there is no such member; did you mean 'color'?"),
            ("models/recipes/clerk-of-mirrors.json", "\"great\": true", "\"great\": \"yes\"", "'great' must be true or false"),
            ("models/recipes/fuse-imp.json", "\"sides\": ", "\"sides\": 90000", "'sides' is 90000"),
            (
                "strings/en/cards.csv",
                "{skill.22021.DURATION2s}",
                "{skill.22021.DURATON2s}",
                "'{skill.22021.DURATON2s}': skill has no such column; did you mean 'DURATION2'?"
            ),
            (
                "strings/en/cards.csv",
                "{skill.12015.DURATION1s}",
                "{skill.12015.DURATION1m}",
                "'{skill.12015.DURATION1m}': is no number that the game can insert"
            ),
            ("strings/en/cards.csv", "{skill.13015.VALUE11%}", "{skill.13015.value11%}", "'{skill.13015.value11%}': is no number that"),
            (
                "sounds/interface.json",
                "\"voice\": \"peg\"",
                "\"voice\": \"pig\"",
                "press, layer 1 'pig': no voice has this name; did you mean 'peg'?"
            ),
            (
                "sounds/sound_list.csv",
                "/scene_change",
                "/scene_chnge",
                ":2: 'sound/UI/scene_chnge': there is no such sound; did you mean 'sound/UI/scene_change'?"
            ),
            ("levels/moonmill-ponds.txt", "levels 2\n", "levels 2 3\n", ": levels '3': another sketch draws this level, too"),
            (
                "levels/level1.json",
                "\"defeatWhenDestroy\":true",
                "\"defeatWhenDestroy\":false",
                "there must be one tower with defeatWhenDestroy"
            ),
            (
                "levels/level2.json",
                "\"stringArg1\":\"sub_left\"",
                "\"stringArg1\":\"sub_right\"",
                ": is not the same as its sketch: run the command 'levels'"
            ),
            ("models/recipes/corvin-isinglass.json", "lobby.sigh", "lobby.sgh", ": no clip 'lobby.sgh'; did you mean 'lobby.sigh'?"),
            ("art/ui/atlas/Ui_Common/icon_ranking.svg", "<svg", "<sgv", ": a drawing must begin with <svg>"),
            (
                "tables/skill.csv",
                "\n22058,2,0,2,1,1,3,0,0,0,1,,0,0,0,0,103801,0,1,",
                "\n22058,2,0,2,1,1,3,0,0,0,1,,0,0,0,0,103801,0,0,",
                "VALUE11 '0': must not be 0 for DOT_MANA_GAIN"
            ),
            ("tables/skill.csv", ",104501,5500,10800,0,", ",104501,5500,10800,7,", "VALUE12 '7': is not used by CHANGE_MANAGAIN"),
            (
                "tables/card.csv",
                "\n1303,",
                "\n1304,1301,CARD_NAME_1303,,,,1,1,4,9,0,1,0,1,0,0,Ui_Card_01,card_1303,icon_type_creature,1,0\n1303,",
                "CARD_ID '1304': has no row in upgrade_hr: playing it would summon nothing"
            ),
            ("tables/upgrade.csv", "\n2403,240301,", "\n2403,240401,", "UNIT_ID '240401': is already the unit of card 2403"),
            (
                "tables/unit.csv",
                "\n14208,",
                "\n210102,UNIT_14208,0,2,3,2,2,200,0,0.35,5.5,3,1,0.5,1,0.3,0,0,0,0,0,0,0,0,0,0,0,glass-hen,1,\n14208,",
                "UNIT_ID '210102': unit 210101 has this id at level 2; choose another one"
            ),
            ("tables/upgrade.csv", "\n2104,210401,1,", "\n2104,210401,2,", "LEVEL '2': must be 1: the content tool adds"),
            ("tables/deck_default.csv", ",2503,", ",3102,", "'3102': is a card of type GUARDIAN, but must be CREATURE or"),
            ("strings/en/guide.csv", "\n", " {damage\n", ":1: 'KEY,TEXT {damage': the first line must be KEY,TEXT"),
            ("strings/language_support.json", "\"de\"", "\"ge\"", ":3: langList 'ge': the game knows only kr, en, "),
            ("strings/de/shell.csv", "QUIT_BTN,Beenden", "QUIT_BTN,„Beenden“", ":2: '„Beenden“': remove the quotation marks"),
            (
                "strings/fr/shell.csv",
                "\nQUIT_BTN,",
                "\nQUIT_BTM,",
                "'QUIT_BTM': strings/en has no text with this key; did you mean 'QUIT_BTN'?"
            ),
            ("strings/en/shell.csv", ".", " { damage}.", "'{ damage}': is no number that the game can insert"),
            (
                "art/ui/pictures/bg_table.svg",
                "width=\"1600\"",
                "width=\"16000\"",
                ": a picture of 16000 × 900 units is too large: the largest side can have 4096"
            ),
            (
                "art/ui/atlas/Ui_Common/btn_primary_nor.svg",
                "\"url(#g1)\"",
                "\"url(#gg1)\"",
                ":4: nothing has the id 'gg1', so this would not be drawn; did you mean 'g1'?"
            ),
            ("art/ui/atlas/Ui_Common/radio_off.svg", "</svg>", "", ": Unexpected end of file"),
            (
                "fonts/title.json",
                "fonts/Vollkorn-Black",
                "fonts/Volkorn-Black",
                "'fonts/Volkorn-Black': there is no such font in fonts/; did you mean 'fonts/Vollkorn-Black'?"
            ),
        ];
        foreach ((string File, string From, string To, string Told) fault in faults)
            copy.Change(fault.File, fault.From, fault.To);
        // One run has to find everything, so a fault must not stop the check before it reaches the
        // other files. A finding turns into text that begins with the file, then often the line,
        // and then the column, the value and the message, as in `tables/card.csv:1: 'UNLOCK_RNK':
        // there is no such column`. An entry whose `Told` begins with `:1:` therefore also fixes
        // the line number.
        string[] told = ContentCheck.Run(copy.Folder).Select(finding => finding.ToString()).ToArray();
        // First direction: `Assert.Single` fails if no line fits an entry, and also if two do, so
        // a fault reported twice is an error. `Assert.All` goes through the whole table before it
        // fails and then lists all entries that went wrong. `StartsWith` needs the ordinal
        // comparison, since by default it follows the culture of the machine, while `Contains`
        // with a string is ordinal already.
        Assert.All(
            faults,
            fault => Assert.Single(told, line => line.StartsWith(fault.File, StringComparison.Ordinal) && line.Contains(fault.Told))
        );
        // Second direction: no line may be left that fits none of the entries. This catches
        // findings that are mere consequences of a change, such as a second complaint about
        // another table that refers to the changed row. If a new entry causes one, choose a change
        // with a single effect, or give the other finding an entry of its own. Comparing with an
        // empty list makes a failure show lines that are left over.
        Assert.Equal(
            [],
            told.Where(line => !faults.Any(fault => line.StartsWith(fault.File, StringComparison.Ordinal) && line.Contains(fault.Told)))
        );
    }

    /// <summary>No recipe of a figure names the sound `wings`, because the content tool adds it to figures that fly.</summary>
    [Fact]
    public void A_missing_sound_is_reported_even_if_no_text_names_it()
    {
        // Renaming the key has two effects: the sound `wings` no longer exists, and there is a new
        // sound, `wigns`, that nothing asks for.
        copy.Change("sounds/battle.json", "\"wings\":", "\"wigns\":");
        // Just one finding may come from this, the one about the missing sound. `Assert.Single`
        // also returns it, so that the next line can look at its parts.
        Finding told = Assert.Single(ContentCheck.Run(copy.Folder));
        // The value is the full name of the sound, with `sound/SFX/` before the key from
        // battle.json. The suggestion is the misspelt key, because it is now the most similar name
        // that exists.
        Assert.Equal(("sound/SFX/wings", "there is no such sound; did you mean 'sound/SFX/wigns'?"), (told.Value, told.Message));
    }

    /// <summary>An atlas would contain both, and show the first one everywhere.</summary>
    [Fact]
    public void Two_pictures_with_the_same_name_are_reported()
    {
        // The atlas has btn_primary_nor.svg already, so the two files now differ only in their
        // extension. The source is a picture from the content, so the file itself can be read and
        // the name remains the only fault. `File.Copy` would throw if the target existed, so the
        // test can't silently replace a picture.
        File.Copy(copy.PathOf("art/ui/bg/lesson.png"), copy.PathOf("art/ui/atlas/Ui_Common/btn_primary_nor.png"));
        // The pair must give one finding, not one for each of its two files.
        Finding told = Assert.Single(ContentCheck.Run(copy.Folder));
        // The finding names the drawing that was there before and not the PNG that the test added.
        Assert.Equal("art/ui/atlas/Ui_Common/btn_primary_nor.svg", told.File);
    }

    /// <summary>
    /// Packs twice into the same folder, first with sound content and then with a fault. The second
    /// run must report the fault and leave the result of the first one as it was, so that a failed
    /// run doesn't damage what was packed before.
    /// </summary>
    [Fact]
    public void Nothing_is_packed_while_the_content_has_a_fault()
    {
        string packed = copy.PathOf("packed");
        // Two kinds are enough here: the tables contain the file that is compared, and with so few
        // kinds the packer doesn't have to build figures or sounds.
        IContentKind[] kinds = [new GameTables(), new GameTexts()];
        // This run gets no check as its last argument. It must succeed, because it writes the
        // table whose text is noted below; without it there would be nothing to read.
        Assert.Empty(new Packer(copy.Folder, packed, kinds).Run().Faults);
        string table = Path.Combine(packed, "logics/table/card.csv");
        string before = File.ReadAllText(table);
        // Changes the second cell of card 2101 to 9999. This breaks the table and also changes its
        // text, so if the packer wrote the table in spite of the fault, the comparison at the end
        // would show it.
        copy.Change("tables/card.csv", "2101,2101,", "2101,9999,");
        // Here `Look` is handed over as the check that the packer asks, and what it finds must
        // come back among the faults of the run.
        Assert.NotEmpty(new Packer(copy.Folder, packed, kinds, Look).Run().Faults);
        // The text must be the same as before the change, which shows that the packer did not
        // write the faulty table over the good one.
        Assert.Equal(before, File.ReadAllText(table));

        // A local function can be used above the place where it is declared. It is passed on
        // without being called, so it reads the files when the packer calls it, after the change
        // to card.csv.
        IEnumerable<string> Look()
        {
            ContentCheck check = new(copy.Folder);
            // Runs the check of the tables alone, as the fault is in a table. `TableCheck` puts
            // its findings into the `check` that it is given, so it must run before they are read
            // in the next line.
            new TableCheck(check).Run();
            return check.Findings.Select(static finding => finding.ToString());
        }
    }

    /// <summary>
    /// A recipe can take over from another one with `like`. The product made from it then depends
    /// on both files, and the packer can notice a change in the second one only if that file is
    /// among the product's sources. The test builds such a case for a shot and for a board.
    /// </summary>
    [Fact]
    public void Shots_and_boards_are_packed_again_when_a_recipe_changes_that_theirs_is_like()
    {
        // The new shot has little of its own and refers to shot-bell for the rest. The triple
        // quotes let the JSON keep its quotation marks without escapes.
        File.WriteAllText(copy.PathOf("models/recipes/shot-gong.json"), """{ "name": "Gong", "like": "shot-bell" }""");
        File.WriteAllText(copy.PathOf("models/recipes/prop-keg.json"), """{ "name": "Keg", "like": "prop-teacup" }""");
        // The board now uses the keg in place of the kiln. This gives a chain of two steps, from
        // the map to prop-keg and from there to prop-teacup, and the sources must include the end
        // of it.
        copy.Change("models/maps/kiln-yards.json", "\"prop-kiln\"", "\"prop-keg\"");
        // Sources are compared as full paths, so the expected one is also built with `PathOf`.
        Assert.Contains(copy.PathOf("models/recipes/shot-bell.json"), SourcesOf(new ViewTemplates(), "fx/shot-gong.json"));
        Assert.Contains(copy.PathOf("models/recipes/prop-teacup.json"), SourcesOf(new FigurineContent(), "maps/kiln-yards.model"));

        // Asks the kind for its products from the copy and picks one by its target. `First` throws
        // if there is none, so a wrong or renamed target makes the test fail instead of giving an
        // empty list.
        IReadOnlyList<string> SourcesOf(IContentKind kind, string target) =>
            kind.Products(copy.Folder).First(product => product.Target == target).Sources;
    }

    /// <summary>
    /// Checks a fact that is calculated from the skill table and written into slot_info. It must
    /// give the damage for one second, however often the burning acts.
    /// </summary>
    [Fact]
    public void Below_the_text_of_a_card_stands_what_burning_takes_in_a_second()
    {
        // Halves the time between two burns from 1000 to 500 milliseconds. With 1000, the amount
        // for each burn and the amount for each second would both be 3.9, and the test could not
        // tell them apart.
        copy.Change("tables/skill.csv", ",101701,4000,390,1000,", ",101701,4000,390,500,");
        // The first function returns the text of a table in the copy, or null if there is no such
        // file, so that tables which are not stored as files can be asked for as well. The second
        // one has nothing to offer and answers null to each request.
        Dictionary<string, string> tables = GameTables.Complete(
            name => File.Exists(copy.PathOf($"tables/{name}.csv")) ? File.ReadAllText(copy.PathOf($"tables/{name}.csv")) : null,
            static _ => null
        );
        // 390 is 3.9 %, and with 500 milliseconds between burns there are two in a second, which
        // gives 7.8. The commas on both sides make sure that the cell holds just this number: 17.8
        // or 7.85 would not match.
        Assert.Contains(",TXT_FACT_BURNS,1,COMMON_DATATYPE2,7.8,", tables["slot_info"], StringComparison.Ordinal);
    }

    /// <summary>
    /// With each level a unit gains 8 % of the hit points that it has at level 1. So does the unit that it summons when it dies.
    /// </summary>
    [Fact]
    public void Each_level_adds_eight_percent_of_the_first_one()
    {
        // Only the reading of the property matters here, and its value is dropped. It comes before
        // the first use of `DB.Instance`, from which all the numbers below are taken, so keep it
        // at the top.
        _ = RealContent.Host;
        K.Logic.UnitProperty first = K.Logic.DB.Instance.FindUnitProperty(230501)!;
        // The last two digits of a unit's id are its level, so 230501 and 230510 are the same unit
        // at levels 1 and 10.
        K.Logic.UnitProperty tenth = K.Logic.DB.Instance.FindUnitProperty(230510)!;
        // From level 1 to 10 there are nine steps of 8 % of the first value, so the factor is 1 +
        // 9 × 0.08 = 1.72. The steps don't build on each other: 1000 hit points become 1720,
        // whereas 8 % of the previous level each time would give about 1999.
        Assert.Equal(MathF.Round(first.MAX_HP * 1.72f), tenth.MAX_HP);
        // The summoned unit is looked up separately from each of the two levels. If both led to
        // the same one, its hit points would not have grown and this line would fail.
        Assert.Equal(MathF.Round(RatOf(first).MAX_HP * 1.72f), RatOf(tenth).MAX_HP);

        // Follows the data from a unit to the one that appears when it dies: from the unit to its
        // skill on death, from there to a group of summons, and then to the unit in that group.
        // `static` keeps the function from using variables of the test, so it depends on its
        // argument alone.
        static K.Logic.UnitProperty RatOf(K.Logic.UnitProperty cellar)
        {
            // For this skill VALUE11 holds the id of a group of summons. The `!` only quiets the
            // compiler: if the skill were missing, reading VALUE11 would throw and the test would
            // fail here.
            int group = K.Logic.DB.Instance.FindSkillProperty(cellar.SKILL_ONDIE)!.VALUE11;
            // Takes the first entry of the group, so the test says nothing about further entries.
            // An empty group would make the index throw.
            return K.Logic.DB.Instance.FindUnitProperty(K.Logic.DB.Instance.FindSummonProperty(group)![0].UNIT_ID)!;
        }
    }
}
