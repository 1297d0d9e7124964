namespace Harbour.Game;

/// <summary>Takes the server's messages about the guide for newcomers, and its changes of single info words.</summary>
public sealed class CGuideHandle(CHandleMgr? mgr) : CHandleBase(mgr)
{
    public override void RegistAllHandle()
    {
        RegistHandle(MessageID.c_player_buffer_specified_part, GuidBuffer);
        RegistHandle(MessageID.c_player_guide_info_ret, GuidInfoRet);
        RegistHandle(MessageID.c_player_manipulate_specified_UI, static _ => true);
    }

    /// <summary>The step that the guide through the town has come to.</summary>
    private static bool GuidInfoRet(CReadPacket packet)
    {
        var guide = playerData.GetInstance().guideData;
        guide.scripId = AscertainUtil.TryGetInt(packet.data, "sd", -1);
        guide.typeId = AscertainUtil.TryGetInt(packet.data, "td", -1);
        guide.stepId = AscertainUtil.TryGetInt(packet.data, "sp", -1);
        guide.uId = AscertainUtil.TryGetInt(packet.data, "wd", -1);
        NextGuidePanel.Single()?.Init();
        return true;
    }

    /// <summary>Pairs of a word's place and its new value. Places that don't exist are passed over.</summary>
    private static bool GuidBuffer(CReadPacket packet)
    {
        var words = playerData.GetInstance().infodata;
        foreach (var pair in packet.data?.GetValueOrDefault("bd") as Array ?? Array.Empty<int>())
        {
            if (Json.Numbers<long>(pair) is [var place, var value, ..] && place >= 0 && place < words.Length)
                words[place] = unchecked((uint)value);
        }

        return true;
    }
}
