using Harbour.Engine;

namespace Harbour.Game;

/// <summary>What the pages of the workshop do alike.</summary>
internal static class Workshop
{
    /// <summary>Whoever asks for the list of gear on behalf of the workshop; the answer brings its pages up to date.</summary>
    private const int Asker = 3;

    public static long Gold => playerData.GetInstance().baginfo.gold;

    /// <summary>Hollow frames, for those that lie over what they frame.</summary>
    public static Atlas? Edges => ResourceManager.Instance.GetUIAtlas("GearEdges");

    /// <summary>Shows a part of a page over its lists.</summary>
    public static void Open(SceneObject part)
    {
        part.Active = true;
        GUIManager.Instance.Set2Top(part);
    }

    /// <summary>Asks what gear there is and who wears it.</summary>
    public static void AskForGear() =>
        MessageController.Instance.Send(MessageID.new_equip_list_req, new JsonMap { ["type"] = Asker },
            C2SMessageType.ActiveWait);

    /// <summary>Asks what is in the bag.</summary>
    public static void AskForBag() =>
        MessageController.Instance.Send(MessageID.common_backpack_list_req, [], C2SMessageType.ActiveWait);

    /// <summary>Shows a tab as chosen, or not. It no longer ticks itself.</summary>
    public static void Choose(GUISingleButton tab, SceneObject mark, bool isChosen)
    {
        if (tab.GetComponent<GUISingleCheckBox>() is { } box)
        {
            box.ClearListener();
            box.isSelected = isChosen;
        }

        mark.Active = isChosen;
    }

    /// <summary>Lets a button take touches, or greys it out.</summary>
    public static void Enable(GUISingleButton button, bool isOn) =>
        button.state = isOn ? ButtonState.Normal : ButtonState.Disabled;

    /// <summary>Goes on with a side task's guide when it is at one of these tasks.</summary>
    public static void Guide(int step, params ReadOnlySpan<int> tasks)
    {
        if (tasks.Contains(SublineTaskManager.Instance.currTaskId))
            SublineTaskManager.Instance.GoOn(step);
    }

    /// <summary>Ends the side task's guide when it is at one of these tasks.</summary>
    public static void EndGuide(params ReadOnlySpan<int> tasks)
    {
        if (tasks.Contains(SublineTaskManager.Instance.currTaskId))
            SublineTaskManager.Instance.Leave();
    }
}
