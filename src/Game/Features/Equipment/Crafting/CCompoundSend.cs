namespace Harbour.Game;

/// <summary>What is combined.</summary>
public enum CompoundType { CompoundEquip = 0, CompoundMaterial = 1, CompoundDebris = 2 }

/// <summary>Asks the server to combine things, and what the player lets it combine in one go.</summary>
public sealed class CCompoundSend(ClientSendDataMgr mgr) : CSendBase(mgr)
{
    public void SendGetComposeSetting(CompoundType type) => Send(type == CompoundType.CompoundEquip
        ? MessageID.new_equip_composite_set_info_req : MessageID.new_equip_enchant_materials_one_key_set_info_req);

    /// <param name="types">Colours, from 0.</param>
    /// <param name="saveCount">So many of each piece of gear are kept.</param>
    public void SendComposeSettingSet(CompoundType type, List<int> types, int saveCount)
    {
        int[]? colours = types.Count == 0 ? null : [.. types];
        if (type == CompoundType.CompoundEquip)
            Send(MessageID.new_equip_composite_set_req,
                new JsonMap { ["param1"] = saveCount, ["param2"] = (object?)colours ?? "{}" });
        else if (type == CompoundType.CompoundMaterial)
            Send(MessageID.new_equip_enchant_materials_one_key_set_req, new JsonMap { ["param1"] = colours });
    }

    /// <summary>Combines five things.</summary>
    public void SendCompoundCmd(CompoundType type, long[] ids)
    {
        if (type == CompoundType.CompoundEquip)
            Send(MessageID.new_equip_composite_req, Five(ids));
        else if (type == CompoundType.CompoundMaterial)
            Send(MessageID.new_equip_enchant_materials_req, Five(ids));
    }

    /// <summary>Combines all that the player's choices allow.</summary>
    public void SendOneKeyCompound(CompoundType type)
    {
        if (type == CompoundType.CompoundEquip)
            Send(MessageID.new_equip_composite_one_key_req);
        else if (type == CompoundType.CompoundMaterial)
            Send(MessageID.new_equip_composite_enchant_materials_one_key_req);
    }

    /// <summary>Makes a material out of its pieces.</summary>
    /// <param name="posId">The slot of the forge that lacks it.</param>
    public void SendCompoundMat(long materialsId, long maxCount, int posId) => Send(MessageID.new_equip_composite_materials_req,
        new JsonMap { ["materialsId"] = materialsId, ["maxCount"] = maxCount, ["posId"] = posId });

    private static JsonMap Five(long[] ids) => new() { ["props"] = ids, ["propId"] = 0, ["propNum"] = 0 };

    private void Send(uint message, JsonMap? values = null) =>
        PackNormalKvpAndSend(message, values ?? [], C2SMessageType.ActiveWait);
}

public sealed partial class ClientSendDataMgr
{
    public CCompoundSend GetCompoundSend() => Of<CCompoundSend>();
}
