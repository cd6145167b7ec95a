using System.Text.RegularExpressions;
using App;
using Base;
using Engine;

namespace TourTests;

/// <summary>Mistakes that authors make. <c>./play check</c> must report each with its file and with what is wrong.</summary>
public class MistakeTests(MistakeTests.SpoiltContent content) : IClassFixture<MistakeTests.SpoiltContent>
{
    const string Prefabs = "content/Bundles/Prefabs/", Config = "content/Bundles/Config/";

    /// <summary>
    /// A file, the correct text, the mistake that replaces it, and the expected report. If the correct text is empty, the file is new.
    /// </summary>
    public static TheoryData<string, string, string, string> Mistakes => new()
    {
        { Prefabs + "Lobby/Panel.xml", "words=\"lobby_ranking\"", "words=\"lobby_rankin\"",
            "There is no text lobby_rankin. Did you mean lobby_ranking?" },
        { Prefabs + "Lobby/Panel.xml", "opens=\"TopPanel\"", "opens=\"TopPannel\"",
            "There is no window TopPannel. Did you mean TopPanel?" },
        { Prefabs + "Lobby/Panel.xml", "opens=\"FriendPanel\"", "opens=\"InvitePanel\"",
            "InvitePanel can't be opened by its name alone: InvitePanel.Popup needs gameName, playerInfo, teamID" },
        { Prefabs + "Trigger/HitSound.xml", "\"weight\"", "\"wieght\"",
            "There is no effect parameter wieght. Did you mean weight?" },
        { Prefabs + "Weapon/301.xml", "classId=\"301\"", "classId=\"3301\"",
            "There is no class 3301" },
        { Prefabs + "Accessory/1030.xml", "classId=\"1030\"", "classId=\"1031\"",
            "(3): classId is 1031, but the file name has a different number" },
        { Prefabs + "Character/170.xml", "Character/ember", "Character/embr",
            "There is no ModelData Character/embr" },
        { Prefabs + "Match/Bar.xml", "\"Health", "\"Bar",
            "mySliderObj: Bar means the object itself, but Bar/Bar has the same name" },
        { Prefabs + "UI/TitledDialog.xml", "style=\"title\"", "style=\"titel\"",
            "There is no text style titel. Did you mean title?" },
        { Prefabs + "Guide/Kits.xml", "says=\"23\"", "says=\"33\"",
            "There is no dialog 33" },
        { Prefabs + "Guide/Kits.xml", "guide_weapons", "guide_wepons",
            "Nothing has the tag guide_wepons. Did you mean guide_weapons?" },
        { "content/Bundles/Clip/Windows/kitsOut.xml", "target=\"Kits\"", "target=\"Kts\"",
            "There is no object Kts below WeaponManualPanel" },
        { "content/Bundles/Clip/Unlock/trick.xml", "t=\"1.15\" call=\"Act\"", "t=\"1.15\" call=\"Akt\"",
            "(4): No component of Play has a method Akt" },
        { Prefabs + "NewUI/ConnectPanel.xml", "<ConnectPanel/>", "<ReconnectPanel/>",
            "The root of Bundles/Prefabs/NewUI/ConnectPanel.xml has no component ConnectPanel" },
        { "src/Client/UI/Match/Result/MeRelivePanel.cs", "\"msg_kill_self\"", "\"msg_kil_self\"",
            "There is no text msg_kil_self. Did you mean msg_kill_self?" },
        { "src/Client/UI/Windows/Players/PlayerStateText.cs", "\"offline\"", "\"ofline\"",
            "There is no text ofline" },
        { Config + "Entity/WeaponSpawn_700.json", "[301, ", "[301, 301, ",
            "(5): Weights has " },
        { Config + "Game/TeamStar_12.json", "[500, 501]", "[500, 501, 500]",
            "WeightList has 2 values, but IdList has 3 entries" },
        { Config + "Entity/Weapon_302.json", "\"ClassId\": 302,", "\"ClassId\": 302, \"PickScale\": 2,",
            "(3): PickScale has no effect in this game" },
        { Config + "Entity/Weapon_307.json", "\"ClassId\": 307,", "\"ClassId\": 307, \"Icon\": \"weapon/301\",",
            "\"Icon\" occurs twice" },
        { Config + "Game/game_list.txt", "TeamNormal_11", "TeamNorml_11",
            "TeamNorml_11.json: there is no GameType TeamNorml. Did you mean TeamNormal?" },
        { Config + "Game/Vudur_17.json", "\"ClassId\": 17,", "\"ClassId\": 17, \"GameType\": \"TeamStar\",",
            "The type TeamStar needs a file with TeamStar in its name" },
        { Config + "Game/TeamNormal_987.json", "", "{ \"From\": \"Game/TeamNormal_10.json\", \"ClassId\": 987 }",
            "There is no Image/GameRecordImage/987" },
        { Config + "Game/FreeFight_13.json", "\"game_13\"", "\"game_13_goal\"",
            "There is no text game_13_goal_memo" },
        { Config + "Entity/WeaponCover_310.json", "\"Use\": \"Box\"", "\"Use\": \"Bax\"",
            "(4): Use: there is no class BaxUse" },
        { Config + "Entity/Skill_13010/1_HitAnimation.json", "", "{}",
            "This game doesn't support skill steps of the type HitAnimation" },
        { Config + "Entity/Skill_13020/trigger_list.json", "0_HitDefault", "1_SourceAction",
            "0_HitDefault is not listed" },
        { Config + "Animation/animation_list.txt", "leap.txt", "",
            "leap is not listed" },
        { Config + "Indicate/indicate_list.txt", "13130.json", "",
            "13130 is not listed" },
        { Config + "Entity/Skill_13010.json", "\"IndicateId\": 13010", "\"IndicateId\": 13011",
            "IndicateId: there is no indicator 13011" },
        { Config + "Entity/Skill_13040/trigger_list.json", "0_HitDefault", "0_HitDefaut",
            "(3): unsupported hitInfo file: 0_HitDefaut.json. Did you mean HitDefault?" },
        { Config + "Entity/WeaponShield_309.json", "\"SkillId\": 13090", "\"SkillId\": 13091",
            "There is no template Bundles/Prefabs/Trigger/33091.xml to show how the weapon uses skill 13091" },
        { Config + "Entity/ItemSourceSkill_519.json", "\"SkillId\": 15190", "\"SkillId\": 10010",
            "There is no template Bundles/Prefabs/Trigger/30010.xml to show how the item uses skill 10010" },
        { Config + "Entity/Character_160.json", "\"SkillList\": [11601, ", "\"SkillList\": [10010, ",
            "There is no template Bundles/Prefabs/Trigger/30010.xml to show how the toy uses skill 10010" },
        { Config + "Entity/Bubble_601.json", "\"ClassId\": 601", "\"ClassId\": 602",
            "ClassId is 602, but the file name has a different number" },
        { Config + "Entity/Weapon_304.json", "\"ClassId\": 304,", "\"ClassId\": 304, \"EntityType\": \"Bubble\",",
            "The type Bubble needs a file with Bubble in its name" },
        { Config + "Entity/Weapon_996.json", "", "{ \"From\": \"Entity/Weapon_301.json\", \"ClassId\": 996 }",
            "Players can never get this weapon" },
        { Config + "Entity/Character_989.json", "", "{ \"From\": \"Entity/Character_110.json\", \"ClassId\": 989 }",
            "Players can never get this toy: reward_config.csv" },
        { Config + "Entity/Weapon_997.json", "", "{ \"From\": \"Entity/Weapon_997.json\", \"ClassId\": 997 }",
            "\"From\" leads back to this file" },
        { Config + "Game/TrainingNovice_24.json", "\"Playroom\"", "\"Welcome\"",
            "MapName: there is no Image/Map/Welcome" },
        { Config + "Map/SunnySquare.txt", "#w...oooo..,--=-,h~\n~,L....##.", "#w#..oooo..,--=-,h~\n~,L....###",
            "(11): column 10: nobody can reach w" },
        { Config + "Map/Rug.txt", "model=shag", "model=crate",
            "There is no model Map/crate_burning" },
        { Config + "Entity/Garbage_990.json", "", "{ \"ClassId\": 990 }",
            "This game doesn't support entities of the type Garbage" },
        { Config + "Game/TeamStar_12.json", "\"UI\": \"GameTeamStarUI\"", "\"UI\": \"GameTeamStrUI\"",
            "UI: there is no Prefabs/NewUI/GameTeamStrUI. Did you mean GameTeamStarUI?" },
        { Config + "Game/MonsterDefence_14.json", "\"MonsterSpawnerTag\": \"wave7\"", "\"MonsterSpawnerTag\": \"wave17\"",
            "Wave 7 has no monsters: nothing in EntityList has the tag wave17" },
        { Config + "Game/TeamArena_15.json", "\"_behind\"", "\"_behnd\"",
            "entity_weight.csv has no column weight_behnd" },
        { Config + "guide.csv", ",Kits,", ",Kit,",
            "column \"prefab\": there is no template Prefabs/Guide/Kit" },
        { Config + "Entity/Wepon_991.json", "", "{ \"ClassId\": 991 }",
            "Wepon_991.json: there is no EntityType Wepon. Did you mean Weapon?" },
        { Config + "Entity/WeaponWithBullet_992.json", "", "{ \"ClassId\": 992 }",
            "entities of the type WeaponWithBullet need a class WeaponWithBulletEntity" },
        { Config + "Entity/Weapon_993.json", "", "{ \"From\": \"Entity/Weapon_301.json\", \"ClassId\": 993 }",
            "There is no template Bundles/Prefabs/Weapon/993.xml" },
        { Config + "Entity/ItemPassiveBuff_994.json", "", "{ \"ClassId\": 994 }",
            "Icon is missing, but the game shows it to players" },
        { Config + "Entity/Weapon_995.json", "", "{ \"From\": \"Entity/Base/Weapon.json\", \"ClassId\": 995 }",
            "Name is missing, but the game shows it to players" },
        { "content/Bundles/Sound/UI/quack.ogg", "", "quack",
            "quack.ogg: This is not an Ogg Vorbis file" },
        { Config + "text_name.csv", "Mop,毛毛", "Mop,",
            "column \"zh_CN\": a value is missing" },
        { Config + "text_window.csv", "settings,Settings,", "settings,Settings, sounds,",
            "(4): More than " },
        { Config + "text_window.csv", "_picture,Sound", "_picture,\"Sound",
            "begins with a quote but doesn't end with one" },
        { Config + "Entity/WeaponCombo_303.json", "\"ClassId\": 303,", "\"ClassId\": 303",
            "(4): '\"' is invalid after a value" },
        { Config + "text_other.csv", "[item/500]", "[item/599]",
            "guide_move shows [item/599] in en_US, but there is no such image" },
        { Config + "text_error.csv", "TEAM_FULL,", "TEAM_FUL,",
            "There is no text TEAM_FULL" },
        { Config + "status_list.json", "\"ClassId\": 21022", "\"ClassId\": 21922",
            "There is no 21022, but the code uses it as StatusIds.SpawnProtection" },
        { Config + "status_list.json", "\"Time\": 1.2, \"Next\": 21019", "\"Time\": 1.2, \"Next\": 21003",
            "(7): Next: 21003 leads back to 21003" },
        { Config + "bottom_dialog.csv", "guide_take_weapon", "guide_take_wepon",
            "column \"text\": there is no text guide_take_wepon" },
        { Config + "weapon_kits.csv", "[304]", "[399]",
            "column \"weapons\": there is no weapon 399" },
        { Config + "reward_config.csv", "4001_name,CharacterSkin,Blue", "4001_name,CharacterSkin,Bleu",
            "column \"quality\": \"Bleu\" is not a valid RewardQuality" },
        { Config + "reward_config.csv", "100,40,2000,Money,false", "100,40,2000,Money,true",
            "column \"can_drop\": toys are never in chests" },
        { Config + "chat_channel.csv", "Team,50,false,1,60,false,true", "",
            "There is no channel Team" },
        { Config + "reward_config.csv", "2005_name,Spray", "2005_name,Emotion",
            "column \"id\": there is no Image/emotion/2005" },
        { Config + "entity_limit.csv", "1,306", "1,396",
            "column \"closed_1\": there is no entity 396" },
    };

    [Theory, MemberData(nameof(Mistakes))]
    public void Each_mistake_is_reported(string file, string right, string wrong, string expected)
    {
        Assert.False(content.Missing.Contains((file, right)), $"{file} no longer contains {right}. Make this mistake in another place.");
        var isReported = content.Problems.Any(problem => problem.Contains(Path.GetFileName(file)) && problem.Contains(expected));
        Assert.True(isReported, $"""
            {wrong} in {file}: "{expected}" was not reported. If the game supports this now, replace the mistake with another one.
            Reported problems:
            {string.Join('\n', content.Problems)}
            """);
    }

    [Theory]
    // References to a file that can't be read.
    [InlineData("there is no .*303")]
    // The clips of a model that is missing.
    [InlineData("has no clip")]
    public void Consequences_of_another_mistake_are_not_reported(string pattern) =>
        Assert.DoesNotContain(content.Problems, problem => Regex.IsMatch(problem, pattern, RegexOptions.IgnoreCase));

    /// <summary>A copy of the content and of the client's sources with all the mistakes, and the problems that the check finds.</summary>
    public sealed class SpoiltContent : IDisposable
    {
        readonly DirectoryInfo folder = Directory.CreateTempSubdirectory("tumblix-mistakes-");

        public SpoiltContent()
        {
            Copy("content/Bundles");
            Copy("src/Client");
            foreach (var mistake in Mistakes)
            {
                var (file, right, wrong, _) = mistake.Data;
                if (right == "") Add(file, wrong);
                else InsertMistake(file, right, wrong);
            }
            Resources.Files = new ContentFiles(Path.Combine(folder.FullName, "content"));
            ComponentCatalogue.Add(typeof(Client.MeManager).Assembly);
            Problems = CheckCommand.Check().Problems;
        }

        void Copy(string part)
        {
            foreach (var file in Directory.EnumerateFiles(Path.Combine(ContentFolder.Root, part), "*", SearchOption.AllDirectories))
            {
                var copy = Path.Combine(folder.FullName, Path.GetRelativePath(ContentFolder.Root, file));
                Directory.CreateDirectory(Path.GetDirectoryName(copy)!);
                File.Copy(file, copy);
            }
        }

        void Add(string file, string text)
        {
            var path = Path.Combine(folder.FullName, file);
            File.WriteAllText(path, text);
            if (file.StartsWith(Config)) AddToList(path);
        }

        void InsertMistake(string file, string right, string wrong)
        {
            var path = Path.Combine(folder.FullName, file);
            var text = File.ReadAllText(path);
            if (!text.Contains(right)) Missing.Add((file, right));
            File.WriteAllText(path, text.Replace(right, wrong));
        }

        /// <summary>Adds a new file to the list of its folder.</summary>
        static void AddToList(string path)
        {
            var name = Path.GetFileName(path);
            var place = Path.GetDirectoryName(path)!;
            var steps = Path.Combine(place, "trigger_list.json");
            if (!File.Exists(steps))
            {
                File.AppendAllText(Directory.GetFiles(place, "*_list.txt").Single(), $"\n{name}\n");
                return;
            }
            var listed = $$"""{ "Keys": ["file"], "Values": ["{{name}}"] },""";
            File.WriteAllText(steps, File.ReadAllText(steps).Replace("\"List\": [", "\"List\": [" + listed));
        }

        public string[] Problems { get; }

        /// <summary>Correct texts that the content no longer has.</summary>
        public HashSet<(string File, string Right)> Missing { get; } = [];

        public void Dispose()
        {
            Resources.Files = ContentFiles.Shipped;
            folder.Delete(recursive: true);
        }
    }
}
