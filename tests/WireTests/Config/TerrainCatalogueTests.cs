using Common;

namespace WireTests.Config;

public class TerrainCatalogueTests
{
    [Fact]
    public void Terrain_types_are_found_by_their_whole_name_and_the_table_says_what_two_of_them_become()
    {
        using var config = new TestConfig("GridTerrain/entity_list.txt",
            ("Grass_5.json", """{ "ClassId": 5, "ViewRadius": 2.5, "ChangeTypeList": ["GrassFire"], "ChangeClassIdList": [6, 1] }"""),
            ("GrassFire_6.json", """{ "ClassId": 6, "ChangeTypeList": [] }"""),
            ("grass_7.json", """{ "ClassId": 7, "ChangeTypeList": [] }"""),
            ("Oil_8.json", """{ "ClassId": 8 }"""),
            ("../grid_terrain_mutex.csv", "string,string,string\nfrom,Fire,Water\nGrass,GrassFire,\nIce,Water,Ice\n"));
        var catalogue = new GridTerrainManager();
        catalogue.Init();
        Assert.Equal(2, config.Logged.Count);
        Assert.Equal([5, 6], catalogue.GridTerrainInfoDict.Keys);
        var grass = catalogue.GetGridTerrainInfo(5)!;
        Assert.Equal(6, grass.GetChangedClassId(GridTerrainType.GrassFire));
        Assert.Equal(0, grass.GetChangedClassId(GridTerrainType.Oil));
        Assert.IsType<GridTerrainGrassFireEntity>(catalogue.CreateGridTerrainEntity(6));
        Assert.Equal(GridTerrainType.GrassFire, catalogue.GetGridTerrainType(GridTerrainType.Grass, GridTerrainType.Fire));
        Assert.Equal(GridTerrainType.Water, catalogue.GetGridTerrainType(GridTerrainType.Grass, GridTerrainType.Water));
        Assert.Equal(GridTerrainType.Oil, catalogue.GetGridTerrainType(GridTerrainType.Ice, GridTerrainType.Oil));
    }
}
