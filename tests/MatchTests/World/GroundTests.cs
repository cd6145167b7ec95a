/*
 * Changes cells of the terrain, or starts falls, and checks what the client shows for them. The
 * constructor enters a match and picks a grass cell and a floor cell, which the tests change
 * through the terrain and look up again through the object manager. The fall tests move an
 * action's start time into the past to imitate late messages, then compare the toy's place with
 * the path of the fall.
 */
using System.Numerics;
using Client;
using Common;
using Engine;

namespace MatchTests.World;

/// <summary>How the cells of the terrain are shown.</summary>
public class GroundTests : MatchTest
{
    const int FireClass = 2, GrassClass = 5, GrassFireClass = 6, GrassAshClass = 7;

    readonly GameGridTerrain terrain;
    readonly int grassCell, floorCell;

    public GroundTests()
    {
        Enter(Vector3.Zero);
        terrain = Game.GridTerrain!;
        // The dictionary is keyed by grid number, so the key is what UpdateGrid and At take.
        grassCell = terrain.GridTerrainDict.First(cell => cell.Value.Info.Type == GridTerrainType.Grass).Key;
        floorCell = terrain.Vector2Grid(new(0, 0, -2));
    }

    MyGridTerrain? At(int grid) => GameGridTerrainObjectManager.Instance!.GetGridTerrain(grid);
    /// <summary>
    /// Looks the cell up on each use, so it follows whatever object stands there now.
    /// </summary>
    MeshRenderer Blades => At(grassCell)!.Obj.FindAllInChildren<MeshRenderer>()[0];

    [Fact]
    public void Grass_burns_to_ash_and_grows_back_in_place()
    {
        var grass = (GridTerrainGrass)At(grassCell)!;
        terrain.UpdateGrid(grassCell, GrassFireClass);
        // The same object must stay in the cell and change its state, which is Ash as soon as the
        // fire starts. The blades are checked a second later.
        Assert.Equal((grass, GridGrassState.Ash), (At(grassCell), grass.myState));
        Run(1);
        Assert.False(Blades.Enabled);

        terrain.UpdateGrid(grassCell, GrassAshClass);
        Run(5);
        terrain.UpdateGrid(grassCell, GrassClass);
        Assert.Equal((grass, GridGrassState.Grass), (At(grassCell), grass.myState));
        Run(1);
        // The state is Grass at once, but the blades come back only between one and two seconds
        // later.
        Assert.False(Blades.Enabled);
        Run(1);
        Assert.True(Blades.Enabled);
        Assert.Equal([], Errors);
    }

    [Fact]
    public void In_the_bath_house_foam_grows_instead_of_grass()
    {
        // Entering the sample is enough here: the test copies a cell from the templates and needs
        // no loaded scene.
        new SampleMatch { Mode = 18, Toys = [new() { ClassId = 110 }] }.Enter();
        var cell = Templates.Find(string.Format(GameGridTerrainObjectManager.GRID_TERRAIN_PATH, GrassClass))!.Copy();
        Assert.Same(Resources.Find<ModelData>("Map/foam")!.Nodes[0].Mesh, cell.FindAllInChildren<MeshRenderer>().Single().Mesh);
    }

    [Fact]
    public void Grass_turns_transparent_while_the_players_side_can_see_into_it()
    {
        var grass = (GridTerrainGrass)At(grassCell)!;
        // Kept to check by reference that the very same materials return after the fade.
        var own = Blades.SharedMaterials;
        grass.Fade();
        Run(0.2);
        Assert.Equal("Effect/Veil", Blades.SharedMaterials[0].ShaderName);
        // Reverse the fade halfway, then reverse it again.
        grass.Show();
        grass.Fade();
        Run(1);
        Assert.Equal("Effect/Veil", Blades.SharedMaterials[0].ShaderName);
        grass.Show();
        Run(1);
        Assert.Same(own, Blades.SharedMaterials);
    }

    [Fact]
    public void A_tree_turns_transparent_while_it_hides_the_players_toy()
    {
        const string Tree = "Map/tree";
        var parts = Scenes.Find<MapView>()!.Obj.FindAllInChildren<MeshRenderer>();
        // The renderer may sit on the tree itself or on a child of it.
        var tree = parts.First(part => part.Obj.Name == Tree || part.Obj.Parent?.Name == Tree);
        var own = tree.SharedMaterials;
        // Just behind the tree the toy is hidden; in front of it or far away it isn't. The second
        // 0.9 shows that the tree can fade again after it has recovered.
        foreach (var (behind, isHidden) in new[] { (0.9f, true), (-0.9f, false), (0.9f, true), (-3, false) })
        {
            Me.SetPosition(tree.Obj.Position with { Y = 0 } + new Vector3(0, 0, behind));
            Run(1.5);
            Assert.Equal(isHidden, tree.SharedMaterials[0].ShaderName == "Effect/Veil");
        }
        Assert.Same(own, tree.SharedMaterials);
    }

    [Fact]
    public void Burning_ground_shows_flames_until_it_is_cleared()
    {
        terrain.UpdateGrid(floorCell, FireClass);
        var flames = At(floorCell)!.Obj;
        Assert.Equal(new Vector3(0, 0, -2), flames.Position);
        terrain.ClearGrid(floorCell);
        // The cell is empty at once, while the flames themselves are checked after a frame.
        Assert.Null(At(floorCell));
        Run(Frame);
        Assert.False(flames.IsAlive());
    }

    /// <summary>The sideways speed decreases to zero within two seconds, and then goes on at half of what it was.</summary>
    [Theory]
    [InlineData(1, 0.75)]
    [InlineData(2, 1)]
    [InlineData(3, 1.5)]
    public void A_falling_toy_is_where_its_action_says_however_late_the_message_arrives(double seconds, float sideways)
    {
        var fall = Stamp(new FallActionEntity
        {
            StartPos = new(1, 0, 1), StartRot = Quaternion.Identity, Speed = new(1, 0, 0), RotSpeed = new(0, 90, 0),
        });
        // Together with the half second run below, the fall is exactly the given seconds old. For
        // 3 seconds the start moves back by 2500 ms.
        fall.StartTime -= (long)(seconds * 1000) - 500;
        // Do would stamp the action again and overwrite the shifted start time.
        Me.myActionAgent.DoAction(fall);
        Run(0.5);
        // Sideways the toy covers t - t²/4 in the first two seconds: 0.75 after one, 1 after two.
        // The third adds 0.5 at half speed. Downwards it is 5t², so 45 after three.
        var position = new Vector3(1 + sideways, (float)(-5 * seconds * seconds), 1);
        Assert.True(Vector3.Distance(position, Me.Obj.Position) < 0.02f, $"The toy is at {Me.Obj.Position}.");

        // The toy is brought back.
        Me.myCharacterEntity!.Hp = CharacterEntity.FullHp;
        EndAt(Me, fall.Cookie, new(0, 0, -2));
        Run(Frame);
        Assert.True(Me.myMoveAgent.myNavAgent.Enabled);
        Assert.False(FollowCameraController.Instance!.Pause);
        Assert.Equal([], Errors);
    }

    [Fact]
    public void A_toy_knocked_out_in_a_hole_stays_there_however_late_the_message_arrives()
    {
        var fall = Stamp(new FallActionEntity { StartPos = new(1, 0, 1), StartRot = Quaternion.Identity, Speed = new(3, 0, 0) });
        // Thirty seconds of falling give -5 * 30² = -4500, the middle of the range checked below.
        fall.StartTime -= 30_000;
        Me.myActionAgent.DoAction(fall);
        Run(Frame);
        Me.myCharacterEntity!.Hp = 0;
        // The end of the fall carries no position, unlike the one that EndAt sends, so the toy has
        // to stay at the depth it has reached.
        Do(Me, new DieActionEntity(), new ActionEndInfo { Cookie = fall.Cookie });
        Run(Frame);
        Assert.InRange(Me.Obj.Position.Y, -5000, -4000);
        Assert.Equal([], Errors);
    }
}
