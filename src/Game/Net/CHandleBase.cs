using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Takes the server's messages of one feature. Making one puts it on the manager's list.</summary>
public abstract class CHandleBase
{
    protected readonly CHandleMgr? m_Parent;

    protected CHandleBase(CHandleMgr? mgr)
    {
        m_Parent = mgr;
        mgr?.AddHandleBase(this);
    }

    /// <summary>Names the messages that this handler takes, with <see cref="RegistHandle"/>.</summary>
    public virtual void RegistAllHandle()
    {
    }

    protected void RegistHandle(uint id, CHandleMgrBase.Handle handle) => m_Parent?.RegistHandle(id, handle);

    /// <summary>The server did what was asked. If it didn't, the player reads why.</summary>
    protected static bool Succeeded(CReadPacket packet)
    {
        if (packet.data == null)
            return false;
        var code = AscertainUtil.TryGetInt(packet.data, "ret", 0);
        if (code != 0)
            ServerErrorCode.ShowServerErrorTip(code);
        return code == 0;
    }
}

/// <summary>Keeps the player's info words, by which guides and unlocked functions know what is done.</summary>
public sealed class CFixedDataHandle(CHandleMgr? mgr) : CHandleBase(mgr)
{
    public override void RegistAllHandle() => RegistHandle(MessageID.c_plsyer_Fixed_info_ret, StoreInfoWords);

    private static bool StoreInfoWords(CReadPacket packet)
    {
        var start = packet.GetInt("sPos");
        if (packet.data == null || !packet.data.TryGetValue("info", out var info))
            return false;
        if (info is not Array values)
            return true;

        var words = playerData.GetInstance().infodata;
        for (var i = 0; i < values.Length; i++)
        {
            var at = start + (long)i;
            if (at >= 0 && at < words.Length)
                words[at] = Json.TryNumber<uint>(values.GetValue(i), out var word) ? word : 0;
        }

        return true;
    }
}
