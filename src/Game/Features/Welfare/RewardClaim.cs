using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Asks the server for what the player has earned. Nothing counts as taken before the server has said so.</summary>
internal static class RewardClaim
{
    /// <summary>Sends the request and waits for its own reply, so that quick claims don't mix.</summary>
    /// <param name="done">What follows; the asking view may be gone by then.</param>
    /// <param name="refused">Follows when the server said no, or nothing at all. The player has read why.</param>
    /// <param name="success">What the reply's "ret" then is.</param>
    public static async void Ask(uint request, JsonMap values, Action<JsonMap> done, Action? refused = null, int success = 0)
    {
        try
        {
            var reply = await MessageController.Instance.RpcCall(request, values);
            if (AscertainUtil.TryGetInt(reply.data, "ret", 0) is var code && code != success)
            {
                ServerErrorCode.ShowServerErrorTip(code);
                refused?.Invoke();
                return;
            }

            done(reply.data ?? []);
        }
        catch (TaskCanceledException)
        {
            refused?.Invoke();
        }
        catch (Exception exception)
        {
            Log.Exception(exception);
        }
    }

    /// <summary>Things out of rows of a table: what, and how many. Unknown ones are left out.</summary>
    public static List<ItemData> Things(long[,]? pairs)
    {
        var things = new List<ItemData>();
        for (var i = 0; i < (pairs?.GetLength(0) ?? 0); i++)
        {
            if (GoodsDataOperation.Instance.SetItemDataByIdAndCount(pairs![i, 0], (int)pairs[i, 1], "") is { } thing)
                things.Add(thing);
        }

        return things;
    }

    public static void Show(List<ItemData> things) => FerrowUtil.ShowReward(things, 0);
}

/// <summary>A thing among rewards, with its count. A tap tells what it is.</summary>
public abstract class RewardSlot(string iconName, string countName) : Component
{
    private ItemData? item;

    public void Info(ItemData shown)
    {
        item = shown;
        GetComponent<Sprite>()!.SpriteName = ItemData.GetFrameByGradeType(shown.GradeTYPE);
        ItemLook.DrawIcon(Object.Find<Sprite>(iconName), shown);
        Object.Find<Label>(countName).Text = FerrowUtil.Amount(shown.Count);
        if (Object.Find("sp_shi")?.GetComponent<Sprite>() is { } corner)
            ItemData.ShowCorner(corner, DataHelp.CheckCorner(shown.Node.types));
        Notices.Of(Object).Click = _ => ItemLook.Tip(item);
    }

    /// <summary>Shows things in a grid: its slots are used again, and more are made as needed.</summary>
    internal static void Fill(SceneObject grid, string template, List<ItemData> things)
    {
        var slots = grid.Children.ToList();
        while (slots.Count < things.Count)
            slots.Add(Resources.Load<SceneObject>(template)!.Copy(grid));
        for (var i = 0; i < slots.Count; i++)
        {
            slots[i].Active = i < things.Count;
            if (i < things.Count)
                slots[i].GetComponent<RewardSlot>()!.Info(things[i]);
        }

        grid.GetComponent<Grid>()!.LayOut();
    }
}
