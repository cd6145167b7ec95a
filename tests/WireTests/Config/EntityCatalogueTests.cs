using Common;

namespace WireTests.Config;

public class EntityCatalogueTests
{
    static (GameEntityManager Catalogue, List<string> Logged) Load(params (string File, string Text)[] files)
    {
        using var config = new TestConfig("Entity/entity_list.txt", files);
        var catalogue = new GameEntityManager();
        catalogue.Init();
        return (catalogue, config.Logged);
    }

    [Fact]
    public void Missing_fields_keep_their_defaults_and_lists_keep_the_order_of_the_files()
    {
        var (catalogue, logged) = Load(
            ("Character_2.json", """{"ClassId":2,"IsPlayer":true,"PropKeys":["Speed",0],"PropValues":[40000,110,7]}"""),
            ("Character_1.json", """{"ClassId":1,"PropKeys":[],"PropValues":[]}"""),
            ("AccessoryMine_3.json", """{"ClassId":3,"PropKeys":[],"PropValues":[]}"""),
            ("Accessory_4.json", """{"ClassId":4,"PropKeys":[],"PropValues":[]}"""),
            ("ItemBullet_5.json", """
                {
                  "ClassId":5,
                  "Unknown":{"a":[1,2]},
                  "PhyInfo":{"Radius":0.5,"ShapeType":1,"Center":{"x":1,"length":{"a":2},"y":-2}}
                }
                """),
            ("SkillOperate_6.json", """{"ClassId":6,"SkillId":10010}"""));
        Assert.Empty(logged);
        Assert.Equal([2, 1], catalogue.CharacterIdList);
        Assert.Equal([2], catalogue.PlayerCharacterIdList);
        Assert.Equal([3, 5], catalogue.ItemIdList);
        var yolk = Assert.IsType<CharacterInfo>(catalogue.GetEntityInfo(2));
        Assert.Equal(new() { [PropType.Speed] = 40000, [PropType.MaxHp] = 110 }, yolk.PropDict);
        Assert.Equal(3, yolk.CatchCharacterTime);
        Assert.Equal(EntityType.Accessory, catalogue.GetEntityInfo(4)!.EntityType);
        var refill = Assert.IsType<ItemBulletInfo>(catalogue.GetEntityInfo(5));
        Assert.True(refill.InBag);
        Assert.Equal(MyActionType.TouchItem, refill.TouchAction);
        var circle = Assert.IsType<PhyCircleInfo>(refill.PhyInfo);
        Assert.Equal((0.5f, new(1, -2)), (circle.Radius, circle.Center));
        Assert.Equal(10010, Assert.IsType<OperateSkillInfo>(catalogue.GetEntityInfo(6)).SkillId);
    }

    [Fact]
    public void A_bad_file_is_reported_and_left_out_and_the_rest_still_loads()
    {
        var (catalogue, logged) = Load(
            ("Weapon_1.json", "{\"ClassId\":1,\n\"PropKeys\":[\"Speed\"],\n\"PropValues\":[\"fast\"]}"),
            ("Weapon_2.json", """{"ClassId":2}"""),
            ("Weapon_3.json", "{\n\"ClassId\":3,,}"),
            ("Weapon_4.json", """{"ClassId":4,"PropKeys":["Speed","Speed"],"PropValues":[1,2]}"""),
            ("Store_5.json", """{"ClassId":5}"""),
            ("Bubble_6.json", """{"ClassId":6}"""),
            ("Grass_6.json", """{"ClassId":6}"""),
            ("Weapon_7.json", """{"ClassId":7,"PropKeys":["speed"],"PropValues":[1]}"""),
            ("Skill_8.json", """{"ClassId":8}"""),
            ("Skill_8/trigger_list.json", """{"List":[null]}"""));
        Assert.IsType<BubbleInfo>(Assert.Single(catalogue.EntityInfoDict).Value);
        Assert.Empty(catalogue.WeaponIdList);
        Assert.Collection(logged,
            message => Assert.StartsWith("Bundles/Config/Entity/Weapon_1.json, line 3:", message),
            message => Assert.EndsWith("PropKeys is missing", message),
            message => Assert.StartsWith("Bundles/Config/Entity/Weapon_3.json, line 2:", message),
            message => Assert.EndsWith("PropKeys contains Speed twice", message),
            message => Assert.EndsWith("unsupported file: Store_5.json", message),
            message => Assert.StartsWith("Bundles/Config/Entity/Grass_6.json", message),
            message => Assert.EndsWith("PropType has no \"speed\". Did you mean Speed?", message),
            message => Assert.StartsWith("Bundles/Config/Entity/Skill_8.json", message));
    }

    [Fact]
    public void A_skill_has_the_steps_of_its_folder_and_null_for_an_unknown_one()
    {
        var (catalogue, logged) = Load(
            ("Skill_9.json", """{"ClassId":9,"TriggerList":[{}]}"""),
            ("Skill_9/trigger_list.json", """
                {"List":[
                  {"Keys":["file"],"Values":["a_HitDefaultPick.json"]},
                  {"Keys":["x","file"],"Values":["","b_Other.json"]},
                  {"Keys":["file"],"Values":["c_WeaponChargeSkill.json"]}
                ]}
                """),
            ("Skill_9/a_HitDefaultPick.json", """{"StartTime":0.5}"""),
            ("Skill_9/c_WeaponChargeSkill.json", """{"TriggerType":"ChargeSkill","Skill":[{"Time":1.5,"Skill":8}]}"""));
        Assert.EndsWith("unsupported hitInfo file: b_Other.json", Assert.Single(logged));
        var steps = Assert.IsType<SkillInfo>(catalogue.GetEntityInfo(9)).TriggerList;
        Assert.Equal(3, steps.Count);
        var hit = Assert.IsType<HitInfoDefaultPick>(steps[0]);
        Assert.Equal((SkillTriggerType.HitDefaultPick, 0.5f, -1), (hit.TriggerType, hit.StartTime, hit.MaxHitCount));
        Assert.Null(steps[1]);
        var charge = Assert.IsType<StInfoWeaponChargeSkill>(steps[2]);
        Assert.Equal((SkillTriggerType.ChargeSkill, 8), (charge.TriggerType, charge.Skill[0].Skill));
    }

    [Fact]
    public void Every_entity_type_has_its_own_info_and_entity_class()
    {
        var kinds = Enum.GetValues<EntityType>();
        var (catalogue, logged) = Load([
            .. kinds.Select(kind => ($"{kind}_{kind:D}.json", $$"""{ "ClassId": {{kind:D}}, "PropKeys": [], "PropValues": [] }""")),
            .. kinds.Select(kind => ($"{kind}_{kind:D}/trigger_list.json", "{}"))]);
        var unsupported = logged.Select(message => message.Split("unsupported file: ")[1].Split('_')[0]);
        Assert.Equal(["Item", "WeaponClaw", "Store", "Operate"], unsupported);
        foreach (var info in catalogue.EntityInfoDict.Values)
        {
            var kind = (EntityType)info.ClassId;
            Assert.Equal(kind, info.EntityType);
            var entity = catalogue.CreateGameEntity(info.ClassId);
            Assert.Equal(ClassOf(kind), entity?.GetType().Name);
            if (entity != null) Assert.Equal(info, entity.Info);
        }
        // The entity class follows the type, which a file can set to any value.
        foreach (var kind in kinds)
        {
            catalogue.EntityInfoDict[0] = new EntityInfo { EntityType = kind };
            Assert.Equal(ClassOf(kind), catalogue.CreateGameEntity(0)?.GetType().Name);
        }

        static string? ClassOf(EntityType kind) => kind switch
        {
            EntityType.Store or EntityType.Operate or EntityType.WeaponWithBullet => null,
            EntityType.SkillOperate => "OperateSkillEntity",
            _ => $"{kind}Entity",
        };
    }

    sealed class HotFishInfo : WeaponComboInfo;

    [Fact]
    public void An_info_without_its_own_entity_class_uses_that_of_its_base()
    {
        var catalogue = new GameEntityManager();
        catalogue.EntityInfoDict[1] = new HotFishInfo();
        Assert.IsType<WeaponComboEntity>(catalogue.CreateGameEntity(1));
    }

    [Fact]
    public void Every_type_of_step_is_found_by_the_name_of_its_file()
    {
        var kinds = Enum.GetNames<SkillTriggerType>();
        var list = string.Join(",", kinds.Select(kind => $$"""{ "Keys": ["file"], "Values": ["1_{{kind}}.json"] }"""));
        var (catalogue, logged) = Load([
            ("Skill_1.json", """{ "ClassId": 1 }"""),
            ("Skill_1/trigger_list.json", $$"""{ "List": [{{list}}] }"""),
            .. kinds.Select(kind => ($"Skill_1/1_{kind}.json", "{}"))]);
        Assert.Contains("1_CreateGridTerrain.json", Assert.Single(logged));
        var skill = (SkillInfo)catalogue.GetEntityInfo(1)!;
        Assert.Equal(kinds, skill.TriggerList.Select(step => $"{step?.TriggerType ?? SkillTriggerType.CreateGridTerrain}"));
    }
}
