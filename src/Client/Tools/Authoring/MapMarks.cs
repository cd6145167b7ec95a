using System.Numerics;
using Base;
using Common;
using Engine;

namespace Client;

/// <summary>
/// Shows authors what a mode makes of its map: who starts where, what comes where, where robots go, and all that stops somebody.
/// </summary>
public sealed class MapMarks : Component
{
    const float MarkHeight = 0.25f, FlatMarkHeight = 0.015f;

    /// <summary>The kinds of <see cref="EditorSpawnPos"/>.</summary>
    const int Weapon = 0, Monster = 1, Other = 2, Respawn = 3;

    SceneObject? marks;

    /// <summary>The templates of the marks.</summary>
    public SceneObject myStart, mySpawn, myCell, myNpc, myRoam, myHide, myBank, myGate;

    /// <summary>The outline of what stops whoever walks.</summary>
    public Colour myWallColour = Colour.White;

    /// <summary>Holds a row for each kind of mark that there is; a row has a picture for the colour, and a text.</summary>
    public SceneObject myLegend, myLegendRow;

    /// <summary>Whether the colours of cells are explained, too.</summary>
    public bool myExplainsCells = true;

    protected override void WhenStarted()
    {
        if (MeManager.MainGame is { } game) Rebuild(game.Info);
    }

    /// <summary>Marks all anew.</summary>
    public void Rebuild(GameInfo mode)
    {
        marks?.DestroyNow();
        marks = new SceneObject("Marks", Obj);
        foreach (var (side, starts) in mode.StartPosList.Index())
            foreach (var (i, place) in starts.List.Index())
            {
                var mark = AddMark<EditorStartPos>(myStart, place);
                (mark.myFaction, mark.myIndex) = (side, i);
            }
        foreach (var thing in mode.EntityList) AddMark<EditorSpawnPos>(mySpawn, thing.Pos).myIndex = GetSpawnKind(thing.ClassId);
        foreach (var place in mode.SpawnList.SelectMany(spawn => spawn.PosList)) AddMark<EditorSpawnPos>(mySpawn, place).myIndex = Respawn;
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

    /// <summary>Where those stand and go whom nobody plays.</summary>
    void MarkRobots(GameInfo mode)
    {
        foreach (var place in mode.AiInfo?.RoamPosList ?? []) AddMark<EditorAiPos>(myRoam, place);
        foreach (var place in mode.AiInfo?.HidePosList ?? []) AddMark<EditorAiHidePos>(myHide, place);
        if (mode is GameInfoTeamMine river)
        {
            foreach (var place in river.RoamPos0) AddMark<EditorAiRiverPos>(myBank, place).mySide = 0;
            foreach (var place in river.RoamPos1) AddMark<EditorAiRiverPos>(myBank, place).mySide = 1;
        }
        if (mode is GameInfoGuide lesson)
            foreach (var npc in lesson.NpcList.Concat(lesson.EnemyList))
                AddMark<EditorNpcPos>(myNpc, mode.StartPosList[npc.Faction].List[npc.PosIndex]);
    }

    void MarkGround(GameMap map)
    {
        var palette = new MapPalette(map);
        foreach (var (x, z) in map.Cells())
            if (map[x, z] is { Terrain: > 0 } sign)
                palette.ApplyTo(AddMark<EditorGridTerrain>(myCell, new(x, 0, z), FlatMarkHeight), palette.GetNumber(sign));
        foreach (var wall in map.Walls)
        {
            // Those at the border are as high as the sky.
            var scale = wall.PhyInfo!.Group == ColliderGroup.Border ? wall.Scale with { Y = 0 } : wall.Scale;
            GizmosUtils.DrawPhyInfo(marks!, wall.PhyInfo, wall.Pos, wall.Rot, scale, myWallColour);
        }
    }

    /// <summary>Lays a mark, which is drawn later: what it stands for can still be set.</summary>
    T AddMark<T>(SceneObject template, Vector3 place, float height = MarkHeight) where T : EditorMark
    {
        var mark = template.Copy<T>(marks);
        mark.Obj.Position = place with { Y = height };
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
