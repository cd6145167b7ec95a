using System.Numerics;
using Common;

namespace WireTests.Config;

public class ModeCatalogueTests
{
    static (GameManager Catalogue, List<string> Logged) Load(params (string File, string Text)[] files)
    {
        using var config = new TestConfig("Game/game_list.txt", files);
        var catalogue = new GameManager();
        catalogue.Init();
        return (catalogue, config.Logged);
    }

    [Fact]
    public void A_mode_inherits_from_another_file_and_takes_positions_and_terrain_from_its_map()
    {
        var (catalogue, logged) = Load(
            ("TeamNormal_10.json", """{ "From": "Game/Base/Brawl.json", "ClassId": 10, "MapName": "Test", "ScoreList": [1, 2] }"""),
            ("Base/Brawl.json", """
                {
                  "ClassId": 7,
                  "FactionPlayerCount": [4, 3],
                  "EnableGridTerrain": true,
                  "LevelList": [1, 2, 3],
                  "ScoreList": [9],
                  "EntityList": [{ "ClassId": 903, "Place": "lamp", "Pos": { "x": 0.5 } }]
                }
                """),
            ("../Map/legend.txt", ". ground=sand\n~ terrain=8\n1 start=0\n2 start=1\nL tag=lamp"),
            ("../Map/Test.txt", "21~\n.L."),
            ("../GridTerrain/grid_terrain.json", """{ "GridTerrainTypes": ["Oil"], "GridTerrainTypeIds": [11] }"""));
        Assert.Empty(logged);
        var mode = Assert.IsType<GameInfoTeamNormal>(catalogue.GetGameInfo(10));
        Assert.Equal(7, mode.MaxPlayerCount);
        Assert.Equal([0, 1, 2, 0], new[] { 0, 1, 2, 3 }.Select(mode.GetScore));
        Assert.Equal([new Vector3(0, 0, 0), new Vector3(-1, 0, 0)], mode.StartPosList.Select(list => Assert.Single(list.List)));
        Assert.Equal(new Vector3(0.5f, 0, -1), Assert.Single(mode.EntityList).Pos);
        var terrain = catalogue.GetGameGridTerrainInfo(10)!;
        Assert.Equal(11, terrain.GridTerrainTypeDict[GridTerrainType.Oil]);
        Assert.Equal([1 << 16], terrain.GridTerrainPoses);
        Assert.Equal([8], terrain.GridTerrainIds);
        Assert.Equal(mode, Assert.IsType<GameTeamNormal>(catalogue.CreateGame(10)).Info);
    }

    [Fact]
    public void A_bad_mode_is_left_out_and_the_others_still_load()
    {
        var (catalogue, logged) = Load(
            ("TeamC4_1.json", """{ "ClassId": 1, "MapName": "Nowhere" }"""),
            ("Party_2.json", """{ "ClassId": 2 }"""),
            ("TeamC4_3.json", """
                {
                  "ClassId": 3,
                  "DefaultTFaction": 1,
                  "TGoal": "t",
                  "CTGoal": "ct",
                  "RoleArray": ["T", "CT"],
                  "ReliveTime": [6, 8]
                }
                """),
            ("Vudur_3.json", """{ "ClassId": 3 }"""));
        var mode = Assert.IsType<GameInfoTeamC4>(Assert.Single(catalogue.GameInfoDict).Value);
        Assert.Equal(["ct", "t"], new[] { 0, 1 }.Select(mode.GetGoal));
        Assert.Equal(8, mode.GetReliveTime(RoleType.CT));
        Assert.Equal(3, logged.Count);
        Assert.Contains("Vudur_3.json", logged[2]);
    }
}
