#include "CoreFixtures.h"
#include "lib/core/Containers.h"
#include "lib/core/SmartArray.h"
#include "lib/core/StringColl.h"

#include <climits>

namespace qor::core::test {
namespace {

using testing::ElementsAre;

class TNumbersByValue : public TSortedColl<TNumber, int>
{
    int KeyOfItem(const TNumber* number) const override { return number->Value; }
};

template <class Numbers>
std::vector<int> Values(const Numbers& numbers)
{
    std::vector<int> values;
    for (const TNumber* number : numbers)
        values.push_back(number ? number->Value : -1);
    return values;
}

std::string Stored(const TCollBase& collection)
{
    TMemStream stream;
    collection.WriteTo(stream);
    return stream.Bytes();
}

TEST(Coll, GrowsByItsDeltaAndLaterByAQuarter)
{
    const auto limits = [](int delta, int count) {
        TColl<int> numbers(0, delta);
        std::vector<int> seen;
        for (int n = 0; n < count; ++n) {
            numbers.Add(n);
            if (seen.empty() || seen.back() != numbers.Limit())
                seen.push_back(numbers.Limit());
        }
        return seen;
    };
    EXPECT_THAT(limits(0, 65), ElementsAre(64, 128));
    EXPECT_THAT(limits(10, 63), ElementsAre(10, 20, 30, 40, 50, 62, 77));
}

TEST(Coll, BadIndexesThrowUnlessToldOtherwise)
{
    TColl<TNumber> numbers;
    EXPECT_THAT([&] { numbers.InsertAt(1, nullptr); }, ThrowsText<EColl>("TColl: index out of range (1)"));
    numbers.RaiseOnError = false;
    EXPECT_EQ(numbers.ItemAt(-1), nullptr);
    numbers.FreeAt(0);
    numbers.ReplaceAt(3, nullptr);
    EXPECT_TRUE(numbers.IsEmpty());
    EXPECT_THAT([&] { numbers.PopLast(); }, ThrowsText<EColl>("TColl: unknow error (error=-7, data=0)"));
}

TEST(Coll, HandsOverOrDisposesOfItemsAndAnnouncesChanges)
{
    struct TLogged : TColl<TNumber>
    {
        std::string Log;
        void ItemChanged(TItemChange kind, int index) override
        {
            Log += (kind == TItemChange::Stored ? "+" : "-") + std::to_string(index);
        }
        void DisposeItem(Slot item) override { Log += "x" + std::to_string(item->Value); }
    } numbers;
    for (const int value : {5, 6, 7, 8})
        numbers.Emplace(value);
    EXPECT_EQ(std::exchange(numbers.Log, {}), "+0+1+2+3");

    const auto six = numbers.PutAt(1, nullptr);
    const auto eight = numbers.Remove(numbers.Last());
    numbers.Pack();
    numbers.ReplaceAt(0, std::make_unique<TNumber>(4));
    EXPECT_THAT(Values(numbers), ElementsAre(4, 7));
    numbers.FreeAllItems();
    EXPECT_EQ(numbers.Log, "-1+1-3-1-0+0x5-0-1x4x7");
    EXPECT_EQ(six->Value + eight->Value, 14);
}

TEST(Coll, BorrowsTheItemsOfAnother)
{
    TColl<TNumber> owner;
    for (const int value : {1, 2, 3})
        owner.Emplace(value);
    TColl<TNumber*> view;
    view.AppendItemsOf(owner);
    view.Move(0, 2);
    EXPECT_THAT(Values(view), ElementsAre(2, 3, 1));
    const auto odd = [](const TNumber* number) { return number->Value % 2 == 1; };
    EXPECT_EQ(view.FindFirst(odd), owner[2]);
    EXPECT_EQ(view.FindLast(odd), owner[0]);
    view.FreeAllItems();
    EXPECT_THAT(Values(owner), ElementsAre(1, 2, 3));
}

TEST(SortedColl, RefusesEqualKeysOrPutsThemInFront)
{
    TNumbersByValue numbers;
    int index = -1;
    EXPECT_FALSE(numbers.FindKey(1, index));
    EXPECT_EQ(index, 0);
    for (const int value : {5, 1, 9})
        numbers.Emplace(value);
    const TNumber* older = numbers.Find(5);
    EXPECT_EQ(numbers.Emplace(5), nullptr);
    EXPECT_FALSE(numbers.FindKey(6, index));
    EXPECT_EQ(index, 2);

    numbers.Duplicates = true;
    const TNumber* newer = numbers.Emplace(5);
    const TNumber stranger(5);
    EXPECT_THAT(Values(numbers), ElementsAre(1, 5, 5, 9));
    EXPECT_EQ(numbers.IndexOfItem(newer), 1);
    EXPECT_EQ(numbers.IndexOfItem(older), 2);
    EXPECT_EQ(numbers.IndexOfItem(&stranger), -1);
    EXPECT_EQ(numbers.FindFirstMatching(5, [&](const TNumber* n) { return n != newer; }), older);
}

TEST(SortedColl, OrdersTextsByUnsignedCodes)
{
    TStringColl texts;
    for (const char* text : {"b", "\xE4", "B", "", "b"})
        texts.Add(text);
    EXPECT_THAT(std::vector(texts.begin(), texts.end()), ElementsAre("", "B", "b", "\xE4"));
}

TEST(SearchCollection, KeepsTheOrderAndRefusesEqualItems)
{
    struct TDistinct : TSearchCollection<TNumber>
    {
        int Compare(const TNumber* key, const TNumber* item) const override { return key->Value - item->Value; }
    } numbers;
    for (const int value : {3, 1, 3, 2})
        numbers.Emplace(value);
    EXPECT_THAT(Values(numbers), ElementsAre(3, 1, 2));
}

TEST(CollStream, OldFormatHasShortCountsAndLengths)
{
    TStringColl texts(4, 20000);
    texts.Add("b");
    texts.Add("a");
    EXPECT_EQ(Hex(Stored(texts)), "02 00 04 00 FC 3F 01 61 01 62 00");
    TMemStream stream(Stored(texts));
    EXPECT_EQ(Stored(*LoadCollection<TStringColl>(stream)), stream.Bytes());
}

TEST(CollStream, NewFormatPutsEachItemInAChunk)
{
    RegisterTestTypes();
    TColl<TNumber> numbers(2, 5);
    numbers.OldFormat = false;
    numbers.Emplace(9);
    numbers.Add(nullptr);
    EXPECT_EQ(Hex(Stored(numbers)), "00 00 00 00 00 00 25 00 00 00 07 02 00 00 00 02 00 00 00 05 00 00 00 "
                                    "0D 00 00 00 00 84 03 06 00 00 00 01 09 07 00 00 00 00 00 00");
    TMemStream stream(Stored(numbers));
    EXPECT_EQ(Stored(*LoadCollection<TColl<TNumber>>(stream)), stream.Bytes());
}

TEST(CollStream, EmptyAndSortedCollectionsReadBackAsObjects)
{
    RegisterTestTypes();
    TColl<> outer;
    outer.Emplace<TColl<>>(0, 0);
    outer.Emplace<TNumbersByValue>()->Emplace(3);
    outer.Emplace<TPCharColl>()->Add("x");
    TMemStream stream;
    stream.PutObject(&outer);

    stream.SeekTo(0);
    const auto loaded = stream.GetObjectAs<TColl<>>();
    ASSERT_TRUE(stream.IsOk());
    EXPECT_TRUE(dynamic_cast<TColl<>&>(*loaded->ItemAt(0)).IsEmpty());
    EXPECT_EQ(dynamic_cast<TColl<>&>(*loaded->ItemAt(1)).Count(), 1);
    EXPECT_EQ(dynamic_cast<TPCharColl&>(*loaded->ItemAt(2)).ItemAt(0), "x");
}

TEST(CollStream, TooManyItemsForTheOldFormatFail)
{
    TStrColl texts;
    for (int n = 0; n <= MaxOldFormatCount; ++n)
        texts.PushString("");
    EXPECT_THAT([&] { Stored(texts); }, ThrowsText<EColl>("TStrColl: is too big to store in old format (count=16381)"));
}

TEST(CollStream, RefusesBadHeaders)
{
    for (const char* header : {"FF FF 01 00 01 00", "02 00 01 00 01 00", "00 00 01 00 FF FF"}) {
        TMemStream stream(FromHex(header));
        EXPECT_THAT([&] { LoadCollection<TStrColl>(stream); }, ThrowsText<EColl>("TStrColl: cannot load from stream"));
        EXPECT_EQ(stream.Status, StreamError::BadCollection);
    }
}

TEST(CollStream, TruncatedAndMutatedStreamsFailCleanly)
{
    RegisterTestTypes();
    TColl<> outer;
    outer.Emplace<TStringColl>()->Add("text");
    auto* inner = outer.Emplace<TColl<>>();
    inner->OldFormat = false;
    inner->Emplace<TNumber>(1);
    TMemStream stored;
    stored.PutObject(&outer);

    const auto loads = [](const std::string& bytes) {
        TFixedMemStream stream(bytes);
        try {
            stream.GetObject();
        } catch (const EQorException&) {
            EXPECT_FALSE(stream.IsOk());
        }
        return stream.IsOk();
    };
    ASSERT_TRUE(loads(stored.Bytes()));
    for (std::size_t at = 0; at < stored.Bytes().size(); ++at) {
        EXPECT_FALSE(loads(stored.Bytes().substr(0, at))) << at;
        for (const char byte : {'\x00', '\x0F', '\x7F', '\x80', '\xFF'})
            loads(std::string(stored.Bytes()).replace(at, 1, 1, byte));
    }
}

TEST(SmartArray, GrowsToAnyIndexAndFillsWithZeros)
{
    TSmartIntArray numbers(4, 4);
    numbers.PutAt(-1, 9);
    numbers.PutAt(6, 7);
    EXPECT_EQ(numbers.Capacity(), 8);
    numbers.Reverse();
    EXPECT_THAT(std::span(numbers), ElementsAre(7, 0, 0, 0, 0, 0, 0));
    EXPECT_EQ(numbers.ItemAddress(8), nullptr);
    numbers.PutAt(20, 1);
    EXPECT_EQ(numbers.Count(), 21);
    numbers.Clear();
    EXPECT_EQ(numbers.GetAt(20), 0);

    TSmartRectArray rects(0, 0);
    for (int n = 0; n < 5000; ++n)
        rects.Append({n, n, n, n});
    EXPECT_EQ(rects.GetAt(4999).Left, 4999);
}

TEST(SmartArray, IsNotCreatedBeyondTheFreeMemory)
{
    using TMegabyte = std::array<char, 1 << 20>;
    EXPECT_THROW(TSmartArray<TMegabyte>(INT_MAX, 0), EFail);
}

TEST(Containers, FixedOnesIgnoreWhatDoesNotFit)
{
    int items[3] = {};
    TPointerStack<int> stack(2);
    for (int& item : items)
        stack.Push(&item);
    EXPECT_EQ(stack.Pop(), &items[1]);
    EXPECT_EQ(stack.Pop(), &items[0]);
    EXPECT_EQ(stack.Pop(), nullptr);

    TIntArray numbers(5);
    numbers.PutAt(4, 1);
    numbers.PutAt(5, 1);
    EXPECT_EQ(numbers.GetAt(4), 1);
    EXPECT_EQ(numbers.GetAt(5), 0);
}

TEST(Containers, AChainIsFreedFromAnyNode)
{
    struct TNode : TListObject
    {
        explicit TNode(std::shared_ptr<int> token) : Token(std::move(token)) {}
        std::shared_ptr<int> Token;
    };
    const auto token = std::make_shared<int>();
    TListObject* first = std::make_unique<TNode>(token).release();
    TListObject* last = std::make_unique<TNode>(token).release();
    auto middle = std::make_unique<TNode>(token);
    last->InsertAfter(first);
    middle->InsertAfter(first);
    EXPECT_EQ(first->LastNode(), last);
    EXPECT_EQ(last->PrevNode(), middle.get());
    TListObject::FreeChain(std::move(middle));
    EXPECT_EQ(token.use_count(), 1);
}

} // namespace
} // namespace qor::core::test
