namespace Common;

public sealed class StatusCatalogue : Catalogue
{
    const string File = Const.CONFIG_PATH + "status_list.json";

    public static StatusCatalogue Instance { get; } = new();

    public Dictionary<int, StatusInfo> StatusInfoDict { get; } = [];

    public StatusInfo? GetStatusInfo(int classId) => StatusInfoDict.GetValueOrDefault(classId);

    internal override void Load(ConfigFiles files) => files.CatchProblems(File, () =>
    {
        foreach (var status in files.Read<StatusList>(File).List) files.CatchProblems(File, () => Add(status));
    });

    void Add(StatusInfo status)
    {
        status.Init();
        if (StatusInfoDict.TryAdd(status.ClassId, status)) return;
        var line = ResouceUtils.FindLine(File, $"\"ClassId\": {status.ClassId},");
        throw new ConfigException(File, line, $"ClassId {status.ClassId} is already in use.");
    }

    sealed class StatusList
    {
        public List<StatusInfo> List = [];
    }
}
