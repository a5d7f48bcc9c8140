PREFIX ?= /usr/local
JOBS ?= $(shell nproc)
FUZZ_SECONDS ?= 300
CTEST = ctest --output-on-failure --no-tests=error -j $(JOBS)

.PHONY: build run test sanitize fuzz bench lint install clean

build:
	scripts/setup build
	cmake --preset release -DQOR_TESTS=OFF
	cmake --build build/release -j $(JOBS) --target suite

run: build
	build/suite/vardex

test:
	scripts/setup build test
	cmake --preset release -DQOR_TESTS=ON
	cmake --build build/release -j $(JOBS)
	$(CTEST) --test-dir build/release

sanitize:
	scripts/setup build test
	cmake --preset sanitize
	cmake --build build/sanitize -j $(JOBS)
	$(CTEST) --test-dir build/sanitize --label-exclude python

fuzz:
	scripts/setup build test fuzz
	cmake --preset fuzz -DQOR_FUZZ_SECONDS=$(FUZZ_SECONDS)
	cmake --build build/fuzz -j $(JOBS) --target fuzzers
	$(CTEST) --test-dir build/fuzz --label-regex fuzz

bench:
	scripts/setup build test
	cmake --preset release -DQOR_TESTS=ON
	cmake --build build/release -j $(JOBS)
	cmake --build build/release -j 1 --target bench

lint:
	scripts/setup build test lint
	cmake --preset release -DQOR_TESTS=ON
	git ls-files '*.cpp' '*.h' | xargs clang-format --dry-run --Werror
	run-clang-tidy-16 -quiet -j $(JOBS) -p build/release -extra-arg=-Wno-unknown-warning-option '$(CURDIR)/(src|tools)/'

install: build
	cmake --install build/release --prefix $(PREFIX)

clean:
	rm -rf build
