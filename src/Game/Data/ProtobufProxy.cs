using System.Reflection;
using ProtoBuf;
using ProtoBuf.Meta;

namespace Harbour.Game;

/// <summary>Reads and writes the protobuf messages of the config tables and the stage files.</summary>
public class ProtobufProxy : Singleton<ProtobufProxy>
{
    /// <summary>Learns each message once, when it is first met; every game of the process shares what it has learnt.</summary>
    private static readonly RuntimeTypeModel Model = NewModel();

    public TypeModel serializer = Model;

    /// <summary>Reads one message that fills the whole stream. Malformed bytes raise an error.</summary>
    public T? Deserialize<T>(Stream stream) => serializer.Deserialize<T>(stream);

    private static RuntimeTypeModel NewModel()
    {
        var model = RuntimeTypeModel.Create("Harbour messages");
        model.AfterApplyDefaultBehaviour += static (_, added) => Complete(added.MetaType);
        return model;
    }

    private static void Complete(MetaType message)
    {
        // What several messages have in common stands in a class above them.
        foreach (var member in message.Type.GetProperties().Where(p => p.DeclaringType != message.Type))
        {
            if (member.GetCustomAttribute<ProtoMemberAttribute>() is { } field)
                message.AddField(field.Tag, member.Name).IsRequired = field.IsRequired;
        }

        // What a new message holds needn't be written: the reader starts from a new message too.
        if (Activator.CreateInstance(message.Type) is not { } fresh)
            return;
        foreach (var field in message.GetFields().Where(f => !f.IsRequired && f.ItemType == null))
            field.DefaultValue = ((PropertyInfo)field.Member).GetValue(fresh);
    }
}
