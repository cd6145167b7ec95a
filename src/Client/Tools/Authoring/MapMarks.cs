using System.Numerics;
using Base;
using Common;
using Engine;

namespace Client;

/// <summary>
/// Shows map authors how a mode uses its map: start positions, spawn points, the goals of robots, and everything that blocks movement.
/// </summary>
public sealed class MapMarks : Component
{
    const float MarkHeight = 0.25f, FlatMarkHeight = 0.015f;

    /// <summary>The kinds of <see cref="EditorSpawnPos"/>.</summary>
    const int Weapon = 0, Monster = 1, Other = 2, Respawn = 3;

    SceneObject? marks;

    /// <summary>The templates of the markers.</summary>
    public SceneObject myStart, mySpawn, myCell, myNpc, myRoam, myHide, myBank, myGate;

    /// <summary>The colour of the outlines of walls.</summary>
    public Colour myWallColour = Colour.White;

    /// <summary>The legend and the template of its rows, which contains an image for the colour and a text for the meaning.</summary>
    public SceneObject myLegend, myLegendRow;

    /// <summary>Whether the legend also explains the colours of the cells.</summary>
    public bool myExplainsCells = true;

    protected override void WhenStarted()
    {
        if (MeManager.MainGame is { } game) Rebuild(game.Info);
    }

    /// <summary>Replaces all markers with the markers of a mode.</summary>
    public void Rebuild(GameInfo mode)
    {
        marks?.DestroyNow();
        marks = new SceneObject("Marks", Obj);
        foreach (var (faction, starts) in mode.StartPosList.Index())
            foreach (var (i, position) in starts.List.Index())
            {
                var mark = AddMark<EditorStartPos>(myStart, position);
                (mark.myFaction, mark.myIndex) = (faction, i);
            }
        foreach (var entity in mode.EntityList) AddMark<EditorSpawnPos>(mySpawn, entity.Pos).myIndex = GetSpawnKind(entity.ClassId);
        foreach (var position in mode.SpawnList.SelectMany(spawn => spawn.PosList))
            AddMark<EditorSpawnPos>(mySpawn, position).myIndex = Respawn;
        foreach (var gate in mode.FixtureBlockList)
        {
            var mark = AddMark<EditorFixtureBlockSpawnPos>(myGate, gate.pos);
            (mark.ClassId, mark.NavMask) = (gate.ClassId, gate.NavMask);
            mark.Percent = gate.Percent;
        }
        MarkRobots(mode);
        if (mode.Map is { } map) MarkGround(map);
        UpdateLegend();
    }

    /// <summary>Marks the positions that robots use and the start positions of non-player characters.</summary>
    void MarkRobots(GameInfo mode)
    {
        foreach (var position in mode.AiInfo?.RoamPosList ?? []) AddMark<EditorAiPos>(myRoam, position);
        foreach (var position in mode.AiInfo?.HidePosList ?? []) AddMark<EditorAiHidePos>(myHide, position);
        if (mode is GameInfoTeamMine river)
        {
            foreach (var position in river.RoamPos0) AddMark<EditorAiRiverPos>(myBank, position).mySide = 0;
            foreach (var position in river.RoamPos1) AddMark<EditorAiRiverPos>(myBank, position).mySide = 1;
        }
        if (mode is GameInfoGuide tutorial)
            foreach (var npc in tutorial.NpcList.Concat(tutorial.EnemyList))
                AddMark<EditorNpcPos>(myNpc, mode.StartPosList[npc.Faction].List[npc.PosIndex]);
    }

    void MarkGround(GameMap map)
    {
        var palette = new MapPalette(map);
        foreach (var (x, z) in map.GetCells())
            if (map[x, z] is { Terrain: > 0 } tile)
                palette.ApplyTo(AddMark<EditorGridTerrain>(myCell, new(x, 0, z), FlatMarkHeight), palette.GetNumber(tile));
        foreach (var wall in map.Walls)
        {
            // Border walls are as high as the sky, so only their base is drawn.
            var scale = wall.PhyInfo!.Group == ColliderGroup.Border ? wall.Scale with { Y = 0 } : wall.Scale;
            GizmosUtils.DrawPhyInfo(marks!, wall.PhyInfo, wall.Pos, wall.Rot, scale, myWallColour);
        }
    }

    /// <summary>Adds a marker. It is drawn later, so that its details can still be set.</summary>
    T AddMark<T>(SceneObject template, Vector3 position, float height = MarkHeight) where T : EditorMark
    {
        var mark = template.Copy<T>(marks);
        mark.Obj.Position = position with { Y = height };
        return mark;
    }

    static int GetSpawnKind(int classId) => GameEntityManager.Instance.GetEntityInfo(classId)?.EntityType switch
    {
        EntityType.WeaponSpawn or EntityType.WeaponSpawnInType or EntityType.WeaponSpawnCatalog => Weapon,
        EntityType.MonsterSpawn => Monster,
        _ => Other,
    };

    void UpdateLegend()
    {
        foreach (var row in myLegend.Children.ToArray()) row.DestroyNow();
        var kinds = from mark in marks!.FindAllInChildren<EditorMark>()
                    where mark.DrawColour != null
                    where myExplainsCells || mark is not EditorGridTerrain
                    select (mark.Meaning, Colour: mark.DrawColour!.Value);
        foreach (var (meaning, colour) in kinds.Distinct())
        {
            var row = myLegendRow.Copy(myLegend);
            row.FindInChildren<Image>()!.Colour = colour;
            row.FindInChildren<Text>()!.Content = meaning;
        }
    }
}
