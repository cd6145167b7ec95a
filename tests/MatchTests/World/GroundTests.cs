using System.Numerics;
using Client;
using Common;
using Engine;

namespace MatchTests.World;

/// <summary>What players see of the terrain's cells.</summary>
public class GroundTests : MatchTest
{
    const int FireClass = 2, GrassClass = 5, GrassFireClass = 6, GrassAshClass = 7;

    readonly GameGridTerrain terrain;
    readonly int meadow, floor;

    public GroundTests()
    {
        Enter(Vector3.Zero);
        terrain = Game.GridTerrain!;
        meadow = terrain.GridTerrainDict.First(cell => cell.Value.Info.Type == GridTerrainType.Grass).Key;
        floor = terrain.Vector2Grid(new(0, 0, -2));
    }

    MyGridTerrain? At(int grid) => GameGridTerrainObjectManager.Instance!.GetGridTerrain(grid);
    MeshRenderer Blades => At(meadow)!.Obj.FindAllInChildren<MeshRenderer>()[0];

    [Fact]
    public void Grass_burns_down_lies_as_ash_and_grows_back_on_its_old_place()
    {
        var grass = (GridTerrainGrass)At(meadow)!;
        terrain.UpdateGrid(meadow, GrassFireClass);
        Assert.Equal((grass, GridGrassState.Ash), (At(meadow), grass.myState));
        Run(1);
        Assert.False(Blades.Enabled);

        terrain.UpdateGrid(meadow, GrassAshClass);
        Run(5);
        terrain.UpdateGrid(meadow, GrassClass);
        Assert.Equal((grass, GridGrassState.Grass), (At(meadow), grass.myState));
        Run(1);
        Assert.False(Blades.Enabled);
        Run(1);
        Assert.True(Blades.Enabled);
        Assert.Equal([], Errors);
    }

    [Fact]
    public void In_the_bath_foam_grows_where_else_grass_does()
    {
        new SampleMatch { Mode = 18, Toys = [new() { ClassId = 110 }] }.Enter();
        var cell = Templates.Find(string.Format(GameGridTerrainObjectManager.GRID_TERRAIN_PATH, GrassClass))!.Copy();
        Assert.Same(Resources.Find<ModelData>("Map/foam")!.Nodes[0].Mesh, cell.FindAllInChildren<MeshRenderer>().Single().Mesh);
    }

    [Fact]
    public void One_sees_through_grass_while_ones_side_may_look_in()
    {
        var grass = (GridTerrainGrass)At(meadow)!;
        var own = Blades.SharedMaterials;
        grass.Fade();
        Run(0.2);
        Assert.Equal("Effect/Veil", Blades.SharedMaterials[0].ShaderName);
        // Turned round on the way, and back again.
        grass.Show();
        grass.Fade();
        Run(1);
        Assert.Equal("Effect/Veil", Blades.SharedMaterials[0].ShaderName);
        grass.Show();
        Run(1);
        Assert.Same(own, Blades.SharedMaterials);
    }

    [Fact]
    public void One_sees_through_a_tree_as_long_as_it_hides_the_own_toy()
    {
        const string Tree = "Map/tree";
        var parts = Scenes.Find<MapView>()!.Obj.FindAllInChildren<MeshRenderer>();
        var tree = parts.First(part => part.Obj.Name == Tree || part.Obj.Parent?.Name == Tree);
        var own = tree.SharedMaterials;
        foreach (var (behind, isHidden) in new[] { (0.9f, true), (-0.9f, false), (0.9f, true), (-3, false) })
        {
            Me.SetPosition(tree.Obj.Position with { Y = 0 } + new Vector3(0, 0, behind));
            Run(1.5);
            Assert.Equal(isHidden, tree.SharedMaterials[0].ShaderName == "Effect/Veil");
        }
        Assert.Same(own, tree.SharedMaterials);
    }

    [Fact]
    public void A_floor_is_in_flames_as_long_as_it_burns()
    {
        terrain.UpdateGrid(floor, FireClass);
        var flames = At(floor)!.Obj;
        Assert.Equal(new Vector3(0, 0, -2), flames.Position);
        terrain.ClearGrid(floor);
        Assert.Null(At(floor));
        Run(Frame);
        Assert.False(flames.IsAlive());
    }

    /// <summary>The speed to the side runs down for two seconds, and half of it stays.</summary>
    [Theory]
    [InlineData(1, 0.75)]
    [InlineData(2, 1)]
    [InlineData(3, 1.5)]
    public void Who_falls_is_where_the_record_says_however_late_one_hears_of_it(double seconds, float aside)
    {
        var fall = Record(new FallActionEntity
        {
            StartPos = new(1, 0, 1), StartRot = Quaternion.Identity, Speed = new(1, 0, 0), RotSpeed = new(0, 90, 0),
        });
        fall.StartTime -= (long)(seconds * 1000) - 500;
        Me.myActionAgent.DoAction(fall);
        Run(0.5);
        var place = new Vector3(1 + aside, (float)(-5 * seconds * seconds), 1);
        Assert.True(Vector3.Distance(place, Me.Obj.Position) < 0.02f, $"He is at {Me.Obj.Position}.");

        // Brought back.
        Me.myCharacterEntity!.Hp = CharacterEntity.FullHp;
        EndAt(Me, fall.Cookie, new(0, 0, -2));
        Run(Frame);
        Assert.True(Me.myMoveAgent.myNavAgent.Enabled);
        Assert.False(FollowCameraController.Instance!.Pause);
        Assert.Equal([], Errors);
    }

    [Fact]
    public void Who_is_knocked_out_in_a_hole_stays_there_however_late_one_hears_of_it()
    {
        var fall = Record(new FallActionEntity { StartPos = new(1, 0, 1), StartRot = Quaternion.Identity, Speed = new(3, 0, 0) });
        fall.StartTime -= 30_000;
        Me.myActionAgent.DoAction(fall);
        Run(Frame);
        Me.myCharacterEntity!.Hp = 0;
        Do(Me, new DieActionEntity(), new ActionEndInfo { Cookie = fall.Cookie });
        Run(Frame);
        Assert.InRange(Me.Obj.Position.Y, -5000, -4000);
        Assert.Equal([], Errors);
    }
}
