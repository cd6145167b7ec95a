using System.Reflection;
using System.Reflection.Emit;
using System.Reflection.Metadata;
using System.Reflection.Metadata.Ecma335;
using Common;
using Server;

namespace App;

/// <summary>
/// Scans the compiled assemblies for the config members that code reads and the types that the server refers to. This replaces a manual
/// list of unused settings: a setting counts as used as soon as any code reads it.
/// </summary>
sealed class ConfigUsageScanner : IConfigUsage
{
    /// <summary>
    /// The operand size of each IL instruction in bytes. Two-byte instructions, which begin with 0xFE, are stored from index 256 on.
    /// </summary>
    static readonly byte[] operandSizes = GetOperandSizes();

    /// <summary>The IL instructions that can read a member.</summary>
    static readonly int[] readOpCodes = [OpCodes.Ldfld.Value, OpCodes.Ldflda.Value, OpCodes.Call.Value, OpCodes.Callvirt.Value];

    readonly HashSet<(string Type, string Member)> readMembers = [];
    readonly HashSet<string> serverTypeNames = [];

    public unsafe ConfigUsageScanner()
    {
        foreach (var assembly in new[] { typeof(GameInfo).Assembly, typeof(Client.MeManager).Assembly, typeof(PracticeServer).Assembly })
        {
            // Read the metadata from memory, because the assemblies of a published program aren't separate files.
            assembly.TryGetRawMetadata(out var start, out var length);
            var metadata = new MetadataReader(start, length);
            if (assembly == typeof(PracticeServer).Assembly)
                foreach (var type in metadata.TypeReferences) serverTypeNames.Add(metadata.GetString(metadata.GetTypeReference(type).Name));
            foreach (var handle in metadata.MethodDefinitions)
            {
                var definition = metadata.GetMethodDefinition(handle);
                if (definition.RelativeVirtualAddress == 0 || IsCheck(metadata, definition)) continue;
                var method = assembly.ManifestModule.ResolveMethod(MetadataTokens.GetToken(handle))!;
                ScanMethodBody(metadata, method.GetMethodBody()!.GetILAsByteArray()!);
            }
        }
    }

    public bool IsRead(MemberInfo member)
    {
        var name = member is PropertyInfo ? $"get_{member.Name}" : member.Name;
        return readMembers.Contains((member.DeclaringType!.Name, name));
    }

    /// <summary>Whether the server handles a type of entity, either itself or as one of its base classes.</summary>
    public bool SupportsType(Type info)
    {
        if (info == typeof(EntityInfo)) return false;
        return serverTypeNames.Contains(info.Name) || serverTypeNames.Contains(info.Name.Replace("Info", "Entity"))
            || SupportsType(info.BaseType!);
    }

    public bool SupportsMode(GameType type) => ModeRules.IsSupported(type);

    public bool SupportsStep(SkillTriggerType step) => SkillStep.For(step) != null;

    public bool SupportsWeapon(WeaponInfo weapon) => weapon.Use == "" || WeaponUse.FindType(weapon.Use) != null;

    /// <summary>
    /// Whether a method belongs to a class that checks the content. Such classes read every member, so they don't count as uses.
    /// </summary>
    static bool IsCheck(MetadataReader metadata, MethodDefinition method) =>
        metadata.GetString(metadata.GetTypeDefinition(method.GetDeclaringType()).Name).EndsWith("Check", StringComparison.Ordinal);

    void ScanMethodBody(MetadataReader metadata, byte[] code)
    {
        for (var position = 0; position < code.Length;)
        {
            int instruction = code[position++];
            if (instruction == 0xFE) instruction = 256 + code[position++];
            var operand = position;
            position += operandSizes[instruction];
            if (instruction == OpCodes.Switch.Value) position += 4 * BitConverter.ToInt32(code, operand);
            if (readOpCodes.Contains(instruction)) AddMember(metadata, MetadataTokens.EntityHandle(BitConverter.ToInt32(code, operand)));
        }
    }

    void AddMember(MetadataReader metadata, EntityHandle member)
    {
        switch (member.Kind)
        {
            case HandleKind.FieldDefinition:
                var field = metadata.GetFieldDefinition((FieldDefinitionHandle)member);
                Add(field.GetDeclaringType(), field.Name);
                break;
            case HandleKind.MethodDefinition:
                var method = metadata.GetMethodDefinition((MethodDefinitionHandle)member);
                Add(method.GetDeclaringType(), method.Name);
                break;
            case HandleKind.MemberReference:
                var reference = metadata.GetMemberReference((MemberReferenceHandle)member);
                if (reference.Parent.Kind != HandleKind.TypeReference) break;
                AddByName(metadata.GetTypeReference((TypeReferenceHandle)reference.Parent).Name, reference.Name);
                break;
        }

        void Add(TypeDefinitionHandle type, StringHandle name) => AddByName(metadata.GetTypeDefinition(type).Name, name);
        void AddByName(StringHandle type, StringHandle name) => readMembers.Add((metadata.GetString(type), metadata.GetString(name)));
    }

    static byte[] GetOperandSizes()
    {
        var sizes = new byte[512];
        foreach (var field in typeof(OpCodes).GetFields(BindingFlags.Public | BindingFlags.Static))
        {
            var code = (OpCode)field.GetValue(null)!;
            sizes[code.Size == 1 ? code.Value : 256 + (code.Value & 0xFF)] = code.OperandType switch
            {
                OperandType.InlineNone => 0,
                OperandType.ShortInlineBrTarget or OperandType.ShortInlineI or OperandType.ShortInlineVar => 1,
                OperandType.InlineVar => 2,
                OperandType.InlineI8 or OperandType.InlineR => 8,
                _ => 4,
            };
        }
        return sizes;
    }
}
