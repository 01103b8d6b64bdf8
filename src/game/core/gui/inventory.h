#pragma once

#include "connect/signals.h"
#include "stage/clock.h"
#include "stage/display.h"

#include <functional>
#include <string>
#include <string_view>
#include <vector>

class Inventory;
class ItemWindow;

struct ClassicItemData {
    std::string iconImageName{};                    ///< in "system/inventory_items/"; none: the item's key
    stage::DisplayObject* windowContent = nullptr;  ///< null: the picture, large
    std::string_view addType = "new_item";          ///< shown large first; "start_item": there from the beginning
};

/// Something that the hero carries: an icon in the inventory, which opens a window with the item.
class ClassicItem {
public:
    ClassicItem(std::string key, const ClassicItemData& data);
    ClassicItem(const ClassicItem&) = delete;
    /// Gives the hero an item.
    static ClassicItem* create(const std::string& key, const ClassicItemData& data = {});

    /// Another one in "system/inventory_items/", of the same size: a jug that is full now.
    void setPicture(const std::string& name);

    const std::string key;
    /// State "state": "none", "add", "normal" (in its place) or "remove".
    SignalsManager signals;

private:
    friend Inventory;
    void setState(const std::string& state);
    void onAdd(std::string_view addType);
    void onRemove(std::function<void()> then);
    /// Takes another place in the row.
    void updateN(int n);
    void showNew();
    void flyToPlace();
    void rest();
    void slideToPlace();
    void onIconClick();

    Inventory& inventory_;
    stage::Container* icon_;
    stage::Image* bgNormal_;
    stage::Image* bgActive_;
    stage::Image* bgFull_;
    stage::Image* image_;
    stage::Image* largeImage_ = nullptr;
    double pictureRadius_;
    stage::TweenRef iconTween_;  ///< where the icon is on its way
    ItemWindow* window_;
    int n_ = 0;
};

/// The row of items at the bottom of the screen, from the right to the left.
class Inventory : public stage::Container {
public:
    explicit Inventory(stage::Container* layer);

    /// The first with this key, or null.
    ClassicItem* getItem(const std::string& key) const;
    /// Takes the first item with this key away, if there's one.
    void removeItem(const std::string& key);

private:
    friend ClassicItem;
    void addItem(ClassicItem* item, std::string_view addType);

    stage::Container* layerIcons_;
    stage::Container* layerWindows_;
    std::vector<ClassicItem*> items_;
};
