/*
 * Fills the shared managers with a small, fixed set of classes whose numbers the tests' expected
 * values rely on. The module initializer runs Fill once, before other code of this assembly uses
 * the managers, and the Add overloads sort each info into the manager for its type. Tests then
 * call Entity to create entities of these classes. An exception in Fill, such as from an id added
 * twice, would make every test of the assembly fail.
 */
using System.Runtime.CompilerServices;
using Common;

namespace WireTests.Model;

/// <summary>
/// Entity classes and modes for all tests of this project. They are registered before the first test, because tests on all threads
/// read them.
/// </summary>
static class TestClasses
{
    /// <summary>
    /// Entity classes share one dictionary, so their ids must differ from each other. Terrain cells
    /// and weapon kits have dictionaries of their own, which is why Grass and FastKit can both be 1
    /// like Hero.
    /// </summary>
    public const int Hero = 1, Monster = 2, Sword = 3, Gun = 4, Charger = 19;
    public const int Coin = 5, Potion = 6, Hat = 7, Mask = 8, Bomb = 1009;
    public const int Shop = 9, Vending = 10, TypedVending = 11, CTShop = 12;
    public const int Slash = 13, Shot = 14, Countdown = 15, Patrol = 18;
    public const int Tree = 16, Plane = 17;
    public const int Grass = 1, BurningGrass = 2, Ash = 3, Water = 4;
    /// <summary>
    /// Must stay clear of the mode ids that Fill derives from GameType, because they go into the
    /// same dictionary.
    /// </summary>
    public const int TerrainMode = 100;
    public const int FastKit = 1, SwapKit = 2, UniqueKit = 3, SecondUniqueKit = 4, GunKit = 5;

    [ModuleInitializer]
    internal static void Fill()
    {
        FillerClasses.EnsureFilled();
        Add(Hero, new CharacterInfo { PropKeys = [PropType.Speed], PropValues = [20000] });
        Add(Monster, new CharacterInfo { PropKeys = [] });
        Add(Sword, new WeaponInfo { PropKeys = [PropType.SpeedScale], PropValues = [500], SkillId = Slash, Price = 7 });
        Add(Gun, new WeaponGunInfo { PropKeys = [], SkillId = Shot });
        Add(Charger, new WeaponChargeInfo { PropKeys = [], MaxEnegy = 300, EnegyRecoverSpd = 50 });
        Add(Coin, new ItemInfo { Price = 1 });
        Add(Potion, new ItemInfo { Overlay = true, Price = 4 });
        Add(Hat, new AccessoryInfo { PropKeys = [], Price = 3 });
        Add(Mask, new AccessoryInfo { PropKeys = [], Price = 3 });
        // The two lists belong together by index. A price of -1 stands for the item's own price,
        // and other values replace it, including 0 for free.
        Add(Shop, new ManualStoreInfo { Faction = 1, EntityIdList = [Sword, Potion, Hat], EntityPriceList = [-1, 0, 5] });
        Add(CTShop, new ManualStoreInfo { RoleType = RoleType.CT });
        Add(Vending, new AutoStoreInfo { EntityIdList = [Sword, Hat], EntityPriceList = [-1, -1] });
        Add(TypedVending, new AutoStoreInTypeInfo());
        Add(Slash, new SkillInfo { SkillType = SkillType.Melee });
        Add(Shot, new SkillInfo { SkillType = SkillType.Gun, IsSkillDown = true });
        Add(Countdown, new SkillInfo { SkillType = SkillType.CountDown });
        Add(Tree, new FixtureInfo());
        Add(Plane, new PlaneInfo());
        Add(Bomb, new AccessoryC4Info { PropKeys = [] });
        Add(Patrol, new PatrolSkillInfo());
        Add(new GridTerrainGrassInfo { ClassId = Grass, CreateTerrainObject = true, ViewRadius = 2 });
        // Burning grass and ash name Grass as the class of their world object, so a cell keeps the
        // same kind of object while its state changes.
        Add(new GridTerrainGrassFireInfo { ClassId = BurningGrass, CreateTerrainObject = true, TerrainObjectClassId = Grass });
        Add(new GridTerrainGrassAshInfo { ClassId = Ash, CreateTerrainObject = true, TerrainObjectClassId = Grass });
        Add(new GridTerrainWaterInfo { ClassId = Water });

        var levels = new LevelTable<int>();
        var props = new LevelTable<Dictionary<PropType, int>>();
        // Levels 1, 2 and 3 get the experience values 0, 100 and 200, and an Attack of 1, 2 and 3.
        for (var level = 1; level < 4; level++)
        {
            levels.Add(level, 100 * (level - 1));
            props.Add(level, new() { [PropType.Attack] = level });
        }
        NumericalManager.Instance.LevelExpCfgDict.Add("level_exp.csv", levels);
        NumericalManager.Instance.LevelPropCfgDict.Add("level_prop.csv", props);

        // The pair is entered in this order only, with the hat first. The store test wears the hat
        // and asks for the mask.
        AccessoryMutexManager.Instance.Behaviours.Add((Hat, Mask), AccessoryMutexBehaviour.Discard);

        Add(new WeaponKitInfo
        {
            ClassId = FastKit,
            FitWeapons = [Sword],
            Props = new() { [PropType.SpeedScale] = 1000, [PropType.CdScale] = 1 },
        });
        // For Sword this kit has both a general SpeedScale of 9999 and a replacement of 200. The
        // values are far apart, so a result shows which of them was applied.
        Add(new WeaponKitInfo
        {
            ClassId = SwapKit,
            FitWeapons = [Sword],
            Props = new() { [PropType.SpeedScale] = 9999 },
            ReplaceProps = new() { [Sword] = new() { [PropType.SpeedScale] = 200 } },
            Params = new() { [WeaponKitParamType.NormalSkill] = Shot },
        });
        Add(new WeaponKitInfo { ClassId = UniqueKit, FitWeapons = [Sword], Unique = true });
        // Fits the same weapon as the other unique kit, which has no props. A SpeedScale of 9999
        // on a sword would therefore reveal that this one took effect.
        Add(new WeaponKitInfo
        {
            ClassId = SecondUniqueKit,
            FitWeapons = [Sword],
            Unique = true,
            Props = new() { [PropType.SpeedScale] = 9999 },
        });
        Add(new WeaponKitInfo { ClassId = GunKit, FitWeapons = [Gun] });

        foreach (var type in Enum.GetValues<GameType>())
        {
            // The manager names the info class for the type. A GameType without one makes
            // CreateInstance throw, so a new value cannot go unnoticed.
            var info = (GameInfo)Activator.CreateInstance(GameManager.Instance.GameType2Type(type)!)!;
            // Adding 1 keeps a type with the value 0 from getting the class id 0.
            info.ClassId = (int)type + 1;
            info.FactionScoreInfo = new FactionScoreInfo();
            GameManager.Instance.GameInfoDict.Add(info.ClassId, info);
        }
        GameManager.Instance.GameInfoDict.Add(TerrainMode, new GameInfoTeamMine
            { ClassId = TerrainMode, EnableGridTerrain = true, GroundHeight = 2, FactionScoreInfo = new FactionScoreInfo() });
        // Uses the same id as the mode above, which ties this terrain info to the mode that
        // enables grid terrain.
        GameManager.Instance.GameGridTerrainInfoDict.Add(TerrainMode, new GameGridTerrainInfo());
    }

    static void Add(int id, EntityInfo info)
    {
        // The id is set before Init runs, and the info is registered only once it is initialized.
        info.ClassId = id;
        info.Init();
        GameEntityManager.Instance.EntityInfoDict.Add(id, info);
    }

    static void Add(GridTerrainInfo info) => GridTerrainManager.Instance.GridTerrainInfoDict.Add(info.ClassId, info);

    static void Add(WeaponKitInfo info) => WeaponKitManager.Instance.InfoDict.Add(info.ClassId, info);

    /// <summary>
    /// Entities of one class share a single info object, so a test must not change it. Tests that
    /// put several entities into one game have to pass different ids, as the default is 1 for each.
    /// </summary>
    public static T Entity<T>(int classId, int id = 1) where T : GameEntity, new() =>
        new() { Info = GameEntityManager.Instance.GetEntityInfo(classId)!, Id = id };
}
