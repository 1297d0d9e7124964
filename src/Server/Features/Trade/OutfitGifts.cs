namespace Harbour.Server;

/// <summary>
/// Outfits for friends, who are glad and say so; and from friends: whoever is close enough has one to spare, though not every
/// month.
/// </summary>
internal sealed class OutfitGifts : Feature
{
    /// <summary>How much closer a gift brings two friends, and how close somebody has to be who gives one.</summary>
    private const int Closer = 15, CloseEnough = 60;

    private const int DaysBetweenQuestions = 7, DaysBetweenGifts = 30;

    public override void Answer(Answers on)
    {
        on.Message(Ask.GiveInMall, static call =>
        {
            var (outfit, who, friend) = (Mall.OutfitOf(call), call.Asked.Long("friendId"), FriendOf(call));
            if (!friend.Outfits.Add(outfit.PropId))
                throw new Refusal("friend_has_it");
            Mall.Pay(call, outfit, 1);
            Friends.BringCloser(call, who, friend, Closer);
            Letterbox.Answer(call, who, "outfit_got");
        });
        on.Message(Ask.AskInMall, static call =>
        {
            var (outfit, friend, bonds) = (Mall.OutfitOf(call), FriendOf(call), call.Of<Bonds>());
            if (Mall.HaveOf(call, outfit) is not Mall.Have.Not and var have)
                throw new Refusal(have == Mall.Have.Yes ? "outfit_known" : "hero_missing");
            if (call.Today - friend.AskedDay < DaysBetweenQuestions)
                throw new Refusal("asked_lately");
            friend.AskedDay = call.Today;
            var gives = friend.Closeness >= CloseEnough && call.Today - bonds.OutfitDay >= DaysBetweenGifts;
            Letterbox.Answer(call, call.Asked.Long("friendId"), gives ? "outfit_yes" : "outfit_no");
            if (!gives)
                return;
            bonds.OutfitDay = call.Today;
            Mall.HandOver(call, call.Asked.Long("id"), outfit, 1);
        });
    }

    private static Bond FriendOf(Call call) => call.Of<Bonds>().Friends.TryGetValue(call.Asked.Long("friendId"), out var friend)
        ? friend : throw new Refusal("not_found");
}
