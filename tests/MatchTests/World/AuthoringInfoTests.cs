/*
 * Writes small templates, copies them into objects and checks what their components report. One
 * test lists the named shapes that an entity component exposes, and the other reads regions, skill
 * steps and behaviour from attributes, nested elements and references to other objects. The
 * component classes have to be in the catalogue before a template that names them is copied, which
 * the constructor sees to.
 */
using System.Numerics;
using Client;
using Common;
using Engine;

namespace MatchTests.World;

/// <summary>Components with which templates describe shapes, skills and behaviour for authoring tools.</summary>
public class AuthoringInfoTests : EngineTest
{
    public AuthoringInfoTests() => ComponentCatalogue.Add(typeof(MyEntityInfo).Assembly);

    /// <summary>
    /// An expected null means that the component returns no dictionary at all, while an empty text
    /// means a dictionary without entries. "(unset)" marks a name that is listed although the
    /// template gives it no shape.
    /// </summary>
    [Theory]
    [InlineData("MyItemSkillInfo myPhyInfo='Body'", "phy")]
    [InlineData("MyItemSkillInfo", "")]
    [InlineData("MyCharacterInfo myPhyInfo='Body' myWarningInfo='Body' myPickItemPhyInfo='Body'", "phy, pickitem_phy, warning_phy")]
    [InlineData("MyWeaponShieldInfo myPhyInfo='Body' myRtBodyPhyInfo='Body'", "phy, rtbody_phy")]
    [InlineData("MyAccessoryC4Info myDisposeArea='Body'", "dispose_phy")]
    [InlineData("MyPatrolSkillInfo myRushPhyInfo='Body'", "rush, rt_body (unset)")]
    [InlineData("MyFixtureBlockInfo myPhyInfo='Body'", "rtbody_phy")]
    [InlineData("MyPlaneInfo myPhyInfo='Body'", null)]
    public void Shapes_are_listed_by_name(string component, string? expected)
    {
        Write("Thing", $"<Object> <{component}/> <Object name='Body'> <MyPhyCircleInfo/> </Object> </Object>");
        var shapes = Templates.Copy("Thing")!.Get<MyEntityInfo>()!.GetPhyInfoDict();
        // Joins the entries in the order in which the dictionary yields them, so a changed order
        // fails as well.
        Assert.Equal(expected, shapes == null ? null : string.Join(", ", shapes.Select(s => s.Key + (s.Value == null ? " (unset)" : ""))));
        Assert.Empty(Errors);
    }

    [Fact]
    public void Templates_describe_regions_skill_steps_and_behaviour()
    {
        // A reference of "." means the object itself. A field that expects a component, or a list
        // of them, picks the fitting ones there, so myTriggerList finds the one hit info among all
        // these components.
        Write("Thing", """
            <Object>
              <MyGrassInfo/>
              <MyPhyRectInfo> <myInfo hx="2" center="1 0"/> </MyPhyRectInfo>
              <MyPhyPolygonInfo/>
              <MyHitInfoAnimation myPhyInfo="."> <myHitInfo startTime="0.5" statusList="7, 8"/> </MyHitInfoAnimation>
              <MyStInfoChargeSkill> <myInfo> <skill> <Item time="1" skill="40101"/> </skill> </myInfo> </MyStInfoChargeSkill>
              <MyAIInfo myStrategyList="."> <myAIInfo moveFactor="2"/> </MyAIInfo>
              <MyAIStrategyMonsterRoamInfo> <myInfo roamRange="6"/> </MyAIStrategyMonsterRoamInfo>
              <MySkillInfo myTriggerList="."/>
            </Object>
            """);
        // Two copies of one template, to show below that each gets its own myInfo. If they shared
        // it, changing one object's shape would change the other's.
        var (thing, other) = (Templates.Copy("Thing")!, Templates.Copy("Thing")!);

        // The grass names no shapes, yet it reports both that lie on its object, in the order of
        // the template.
        Assert.Equal([PhyShapeType.Rect, PhyShapeType.Polygon], thing.Get<MyGrassInfo>()!.GetPhyInfoList().Select(p => p.GetInfo()!.ShapeType));
        var box = thing.Get<MyPhyRectInfo>()!.myInfo;
        Assert.Equal((2, Vector2.UnitX), (box.Hx, box.Center));
        Assert.NotSame(box, other.Get<MyPhyRectInfo>()!.myInfo);

        var hit = Assert.IsType<HitInfoAnimation>(Assert.Single(thing.Get<MySkillInfo>()!.myTriggerList).GetInfo());
        Assert.Equal((0.5f, SkillTriggerType.HitAnimation), (hit.StartTime, hit.TriggerType));
        Assert.Equal([7, 8], hit.StatusList);
        Assert.Equal(40101, Assert.Single(thing.Get<MyStInfoChargeSkill>()!.myInfo.Skill).Skill);

        var behaviour = thing.Get<MyAIInfo>()!;
        Assert.Equal(2, behaviour.GetAIInfo().MoveFactor);
        Assert.Equal(6, Assert.IsType<AIStrategyMonsterRoamInfo>(Assert.Single(behaviour.myStrategyList).GetAIInfo()).RoamRange);
        Assert.Empty(Errors);
    }
}
