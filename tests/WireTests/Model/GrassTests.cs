/*
 * Puts characters into grass cells by calling Enter and Leave directly, then reads the outcome
 * from the recording world. The Faded flag of a laid grass object tells whether the player's side
 * sees through that cell, and the Grass state of a character's object tells how that character is
 * drawn. The constructor lays five cells, applies the terrain and creates one character of the
 * world's faction and one of another. A cell's object exists in the world only after Apply, so the
 * terrain must be applied before SeeThrough is read.
 */
using System.Numerics;
using Common;

namespace WireTests.Model;

/// <summary>Tests on a strip of five grass cells along x. A toy that hides in it sees two cells far.</summary>
public class GrassTests
{
    /// <summary>
    /// Creating the match sets Host.Current. Field initializers run in textual order, so the host
    /// is in place before the terrain is created.
    /// </summary>
    readonly TestMatch match = new();
    readonly GameGridTerrain terrain = new() { Info = new GameGridTerrainInfo() };
    readonly CharacterEntity friend, enemy;

    public GrassTests()
    {
        match.World.Faction = 1;
        for (var x = 0; x < 5; x++) terrain.AddGrid(new() { [Key(x)] = TestClasses.Grass });
        terrain.Apply();
        friend = Character(1, faction: 1);
        enemy = Character(2, faction: 2);
    }

    /// <summary>
    /// x sits in the upper 16 bits and z in the lower 16, so Key(3) is 196608 and z stays 0.
    /// </summary>
    static int Key(int x) => x << 16;

    GridTerrainGrassEntity Cell(int x) => (GridTerrainGrassEntity)terrain.GetTerrain(Key(x))!;

    /// <summary>
    /// One character per cell from x = 0 to 4, 'o' for faded. For example, "ooo##" means that cells
    /// 0 to 2 are seen through.
    /// </summary>
    string SeeThrough => string.Concat(Enumerable.Range(0, 5).Select(x => match.World.Terrain[Key(x)].Faded ? 'o' : '#'));

    CharacterEntity Character(int id, int faction)
    {
        var character = TestClasses.Entity<CharacterEntity>(TestClasses.Hero, id);
        character.Faction = faction;
        // The object is added directly, so no "make" entry is recorded. Ids must differ, because a
        // second object with the same id replaces the first.
        character.WorldObject = match.World.AddObject(id, TestClasses.Hero);
        return character;
    }

    GrassState StateOf(CharacterEntity character) => match.World.Objects[character.Id].Grass;

    [Fact]
    public void The_players_side_sees_through_near_grass_and_sees_enemies_hidden_there()
    {
        var far = Character(3, faction: 2);
        Cell(2).Enter(enemy);
        Cell(3).Enter(far);
        Assert.Equal(("#####", GrassState.Hide), (SeeThrough, StateOf(enemy)));

        // The view reaches two cells from cell 0, so the enemy in cell 2 turns to Fade, while the
        // character in cell 3 stays hidden.
        Cell(0).Enter(friend);
        Assert.Equal(("ooo##", GrassState.Fade, GrassState.Fade, GrassState.Hide),
            (SeeThrough, StateOf(friend), StateOf(enemy), StateOf(far)));

        Cell(0).Leave(friend);
        Assert.Equal(("#####", GrassState.Show, GrassState.Hide), (SeeThrough, StateOf(friend), StateOf(enemy)));
        Cell(2).Leave(enemy);
        Assert.Equal(GrassState.Show, StateOf(enemy));
    }

    [Fact]
    public void A_spectator_sees_what_either_side_sees()
    {
        // With an observed character set, faction 2 also opens a view: the enemy in cell 4 fades
        // cells 2 to 4 and is itself seen.
        match.World.MainObserveCharacterEntity = friend;
        Cell(4).Enter(enemy);
        Assert.Equal(("##ooo", GrassState.Fade), (SeeThrough, StateOf(enemy)));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_hidden_enemy_is_never_shown_while_it_moves_from_cell_to_cell(bool enterFirst)
    {
        Cell(1).Enter(enemy);
        Cell(0).Enter(friend);
        Cell(0).Leave(friend);
        // Entering first puts the enemy in two cells for a moment, and leaving first puts it in
        // none. Both orders must end in Hide.
        if (enterFirst) Cell(2).Enter(enemy);
        Cell(1).Leave(enemy);
        if (!enterFirst) Cell(2).Enter(enemy);
        Assert.Equal(GrassState.Hide, StateOf(enemy));

        Cell(4).Enter(friend);
        Assert.Equal(GrassState.Fade, StateOf(enemy));
        // The friend still stands in cell 4, so cells 2 to 4 stay faded although the enemy has
        // left the grass.
        Cell(2).Leave(enemy);
        Assert.Equal(("##ooo", GrassState.Show), (SeeThrough, StateOf(enemy)));
    }

    [Fact]
    public void Burnt_grass_hides_nobody_and_ends_the_view()
    {
        Cell(0).Enter(friend);
        Cell(1).Enter(enemy);
        // The enemy never leaves cell 1, yet it is shown once the cell burns. Cell 2 is within two
        // cells of the friend but loses the view, because the way to it leads through the burnt
        // cell.
        terrain.UpdateGrid(Key(1), TestClasses.BurningGrass);
        Assert.Equal(GridGrassState.Ash, match.World.Terrain[Key(1)].State);
        Assert.Equal((false, GrassState.Show), (match.World.Terrain[Key(2)].Faded, StateOf(enemy)));

        terrain.UpdateGrid(Key(1), TestClasses.Grass);
        Assert.Equal(("ooo##", GridGrassState.Grass), (SeeThrough, match.World.Terrain[Key(1)].State));
    }

    [Fact]
    public void The_view_does_not_extend_diagonally()
    {
        // This cell touches cell (0, 0) only at a corner. Once (0, 1) is grass too, it is two
        // straight steps away and fades, without the friend having to enter again.
        terrain.UpdateGrid(terrain.Vector2Grid(new Vector3(-1, 0, 1)), TestClasses.Grass);
        Cell(0).Enter(friend);
        Assert.False(match.World.Terrain[terrain.Vector2Grid(new Vector3(-1, 0, 1))].Faded);
        terrain.UpdateGrid(terrain.Vector2Grid(new Vector3(0, 0, 1)), TestClasses.Grass);
        Assert.True(match.World.Terrain[terrain.Vector2Grid(new Vector3(-1, 0, 1))].Faded);
    }
}
